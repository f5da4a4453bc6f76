// How many sheets are on the screen, for whoever needs them out of the way first.
import { dismissAllSheets } from '#platform/screen/layers/SheetMotion.ts';

/** Milliseconds after which nobody waits for a sheet any longer. */
const LONGEST_WAIT = 2500;

let count = 0;
let waiters: (() => void)[] = [];

export function markSheetPresented(): void {
  count += 1;
}

export function markSheetDismissed(): void {
  count = Math.max(0, count - 1);
  if (count > 0) return;
  const released = waiters;
  waiters = [];
  for (const release of released) release();
}

export const hasPresentedSheet = (): boolean => count > 0;

/** Resolves when the last sheet has gone, or after the given milliseconds. */
export async function waitUntilNoPresentedSheet(timeout = LONGEST_WAIT): Promise<void> {
  if (count === 0) return;
  const { promise, resolve } = Promise.withResolvers<void>();
  waiters.push(resolve);
  const timer = setTimeout(resolve, timeout);
  await promise;
  clearTimeout(timer);
}

/** Sends every sheet away and waits as above. */
export async function ensureNoPresentedSheet(): Promise<void> {
  if (count === 0) return;
  void dismissAllSheets();
  await waitUntilNoPresentedSheet();
}

/** Lets the open sheets go before a dialog or the action sheet takes their place. */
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
