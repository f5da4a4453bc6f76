// The sheets at the bottom of the window: the action sheet, and one with any content.
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { ReactNode } from 'react';
import type { VKBottomModalOptions } from '#ui/overlays/VKBottomModal.tsx';
import type { TrueSheetHandle, VKBottomModalHandle } from '#ui/overlays/sheetHandle.ts';
import { AfterSheets } from '#ui/overlays/sheetRegistry.ts';
import type { SnapPoint } from '#ui/overlays/snapPointsToDetents.ts';

interface ActionSheetContent {
  title?: string;
  message?: string;
  actions: readonly { title: string; destructive?: boolean }[];
  /** "取消" when left out. */
  cancelText?: string;
  onPressIndex?: (index: number) => void;
}

/** A few things to choose from, and a way out. */
export class BottomSheetStore {
  content: ActionSheetContent = { actions: [] };
  /** Lent by the host while it is there. */
  bottomSheetRef: TrueSheetHandle | null = null;
  readonly #afterSheets = new AfterSheets();

  constructor() {
    makeObservable(this, { content: observableRef });
  }

  show(content: ActionSheetContent): void {
    this.#afterSheets.run(() => {
      void this.bottomSheetRef?.present(() => runInAction(() => (this.content = content)));
    });
  }

  hide(): void {
    this.#afterSheets.cancel();
    void this.bottomSheetRef?.dismiss();
  }
}

interface BottomModalContent {
  renderContent: () => ReactNode;
  /** The heights at which the sheet rests: "auto", a percentage or pixels. */
  contentHeight?: readonly SnapPoint[];
  modalProps: VKBottomModalOptions & { label: string };
}

/** Any content. It opens over whatever is open. */
export class BottomModalStore {
  content: BottomModalContent | null = null;
  /** How often it was opened. What it holds starts afresh each time. */
  openings = 0;
  /** Lent by the host while it is there. */
  ref: VKBottomModalHandle | null = null;

  constructor() {
    makeObservable(this, { content: observableRef });
  }

  show(content: BottomModalContent): void {
    void this.ref?.show(() =>
      runInAction(() => {
        this.content = content;
        this.openings += 1;
      }),
    );
  }

  /** Resolves when the sheet has gone. */
  async hide(): Promise<void> {
    await this.ref?.hide();
  }
}
