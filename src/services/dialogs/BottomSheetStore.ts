// The sheets at the bottom of the window: the action sheet, and one with any content.
import type { ReactNode } from 'react';
import type { CommonTrueSheetProps } from '#ui/overlays/CommonTrueSheet.tsx';
import { AfterSheets } from '#ui/overlays/sheetRegistry.ts';
import { SheetStore } from '#ui/overlays/SheetStore.ts';
import type { SnapPoint } from '#ui/overlays/snapPointsToDetents.ts';

interface ActionSheetRequest {
  title?: string;
  message?: string;
  actions: readonly { title: string; destructive?: boolean }[];
  onPressIndex: (index: number) => void;
}

/** A few things to choose from, and a way out. Open sheets go first. */
export class BottomSheetStore extends SheetStore<ActionSheetRequest> {
  readonly #afterSheets = new AfterSheets();

  override show(request: ActionSheetRequest): void {
    this.#afterSheets.run(() => super.show(request));
  }

  override hide(): Promise<void> {
    this.#afterSheets.cancel();
    return super.hide();
  }
}

interface BottomModalRequest {
  renderContent: () => ReactNode;
  /** The heights at which the sheet rests: "auto", a percentage or pixels. */
  contentHeight: readonly SnapPoint[];
  modalProps: Pick<CommonTrueSheetProps, 'footer' | 'backgroundColor' | 'grabberColor' | 'onDidPresent'> & {
    label: string;
  };
}

/** Any content. */
export class BottomModalStore extends SheetStore<BottomModalRequest> {}
