// The action sheet: a few things to choose from, and a way out.
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { TrueSheetHandle } from '#ui/overlays/sheetHandle.ts';
import { AfterSheets } from './AfterSheets.ts';

interface ActionSheetContent {
  title?: string;
  message?: string;
  actions: readonly { title: string; destructive?: boolean }[];
  /** "取消" when left out. */
  cancelText?: string;
  onPressIndex?: (index: number) => void;
}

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
