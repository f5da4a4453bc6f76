// What opens and closes a sheet from outside.
import type { RefObject } from 'react';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';

export interface TrueSheetHandle {
  /**
   * Resolves when the sheet rests. `fill` puts new content in place: at once, but not before old content that is still on
   * its way out has gone.
   */
  present(fill?: () => void): Promise<void>;
  /** Resolves when the sheet has gone; at once when it is not open. */
  dismiss(): Promise<void>;
}

/** The same, as bottom modals name it. */
export interface VKBottomModalHandle {
  show(fill?: () => void): Promise<void>;
  hide(): Promise<void>;
}

export const sheetHandle = (sheet: RefObject<SheetHandle | null>): TrueSheetHandle => ({
  async present(fill) {
    if (sheet.current?.phase.current() === 'leaving') await sheet.current.dismiss();
    fill?.();
    await sheet.current?.present();
  },
  // The promise of the sheet itself: who waited for the end comes before the next content.
  dismiss: () => sheet.current?.dismiss() ?? Promise.resolve(),
});
