// A place for one dialog at a time. What a caller wants done afterwards is done when the dialog has gone from the screen.
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import { AfterSheets } from './AfterSheets.ts';

export class DialogPlace<Content extends object> {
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
