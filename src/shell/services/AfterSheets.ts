// Lets the open sheets go before a dialog or the action sheet takes their place.
import { ensureNoPresentedSheet, hasPresentedSheet } from '#ui/overlays/sheetRegistry.ts';

export class AfterSheets {
  #latest = 0;

  /** At once when no sheet is open. Whoever asks while another one waits takes its place. */
  run(present: () => void): void {
    const turn = ++this.#latest;
    if (!hasPresentedSheet()) present();
    else {
      void ensureNoPresentedSheet().then(() => {
        if (turn === this.#latest) present();
      });
    }
  }

  /** Who still waits does not come any more. */
  cancel(): void {
    this.#latest += 1;
  }
}
