// A sheet that any code can open, without knowing who draws it: `show` takes a request, and the sheet's host draws that.
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';

export class SheetStore<Request extends object> {
  /** What the sheet shows; null while it is not open. */
  request: Request | null = null;
  /** Another number for each request: content with this key starts afresh. */
  showing = 0;
  #sheet: SheetHandle | null = null;

  constructor() {
    makeObservable(this, { request: observableRef });
  }

  /** Over whatever is open. A request that is still on its way out goes first. */
  show(request: Request): void {
    void this.#sheet?.present(() => {
      this.showing += 1;
      this.#set(request);
    });
  }

  /** Resolves when the sheet has gone; at once when it is not open. */
  hide(): Promise<void> {
    return this.#sheet?.dismiss() ?? Promise.resolve();
  }

  /** The `ref` of the sheet in the host, which is mounted once. */
  readonly attach = (sheet: SheetHandle): (() => void) => {
    this.#sheet = sheet;
    const endWatching = sheet.phase.subscribe((phase) => {
      if (phase === 'hidden') this.onGone();
    });
    return () => {
      endWatching();
      this.#sheet = null;
      this.onGone();
    };
  };

  protected onGone(): void {
    this.#set(null);
  }

  #set(request: Request | null): void {
    runInAction(() => {
      this.request = request;
    });
  }
}
