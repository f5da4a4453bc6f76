// The dialogs in the middle of the window: a question with up to two answers, and one with any content.
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { CSSProperties, ReactNode } from 'react';
import { AfterSheets } from '#ui/overlays/sheetRegistry.ts';
import { untilUndisturbed } from './untilUndisturbed.ts';

/** One dialog at a time. What a caller wants done afterwards is done when the dialog has gone from the screen. */
class DialogPlace<Content extends object> {
  visible = false;
  /** Kept until the dialog has gone, so that nothing changes while it leaves. */
  content: Partial<Content> = {};
  readonly #afterSheets = new AfterSheets();
  #isOnScreen = false;
  #pendingAfterHide: (() => void) | undefined;

  constructor() {
    makeObservable(this, { visible: observable, content: observableRef });
  }

  /** An open dialog takes the new content; what was to be done after one that is just leaving is done first. */
  show(content: Content): void {
    this.#afterSheets.run(() => {
      this.#runPending();
      this.#isOnScreen = true;
      runInAction(() => {
        this.visible = true;
        this.content = content;
      });
    });
  }

  hide(afterHide?: () => void): void {
    this.#afterSheets.cancel();
    this.#pendingAfterHide = afterHide ?? this.#pendingAfterHide;
    runInAction(() => {
      this.visible = false;
    });
    if (!this.#isOnScreen) this.#runPending();
  }

  /** The host reports the end of the way out. */
  onDidHide(): void {
    this.#isOnScreen = false;
    runInAction(() => {
      this.content = {};
    });
    this.#runPending();
  }

  #runPending(): void {
    const callback = this.#pendingAfterHide;
    this.#pendingAfterHide = undefined;
    callback?.();
  }
}

interface DialogContent {
  title?: string;
  detail?: string;
  /** A button shows when it has both its text and its callback. */
  cancelText?: string;
  onPressCancel?: () => void;
  sureText?: string;
  onPressSure?: () => void;
  /** Laid over the look of the button, such as a colour. */
  cancelProps?: CSSProperties;
  sureProps?: CSSProperties;
  /** Laid over the look of the card. */
  contentStyle?: CSSProperties;
  /** With `false` the dialog stays open when the user agrees; otherwise it goes first and the callback follows. */
  dismissOnSure?: boolean;
  /** Nothing takes its place. */
  isFinal?: boolean;
}

/** The confirm dialog. */
export class DialogStore extends DialogPlace<DialogContent> {
  override show(content: DialogContent): void {
    if (!this.content.isFinal) super.show(content);
  }

  /** For what the user has not just asked for: it waits until it disturbs nobody. */
  async offer(content: DialogContent): Promise<void> {
    if (await untilUndisturbed(this)) this.show(content);
  }
}

interface CustomDialogContent {
  /** What a screen reader calls it. */
  label: string;
  renderContent: () => ReactNode;
  /** The mark that closes the dialog; shown unless this is `false`. */
  showClose?: boolean;
  /** The user has closed it, by that mark or by "back". */
  onClose?: () => void;
  /** Laid over the look of the card. */
  contentStyle?: CSSProperties;
  /** Called when the dialog has appeared. */
  onModalShow?: () => void;
}

/** Any content. */
export class CustomDialogStore extends DialogPlace<CustomDialogContent> {}
