// Gives calendars the text under each day. The lunar calendar is half as large as the rest of the app, so it is loaded only
// when a calendar is on show.
import { useSyncExternalStore } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';

export type GetDateDisplayText = typeof import('./getDateDisplayText.ts').getDateDisplayText;

let getText: GetDateDisplayText | null = null;
let loading: Promise<void> | null = null;
const listeners = new Set<() => void>();

/** Milliseconds until a calendar that is still on show asks once more. */
const PAUSE = 10_000;

async function load(): Promise<void> {
  try {
    getText = (await import('./getDateDisplayText.ts')).getDateDisplayText;
    for (const listener of listeners) listener();
  } catch (error) {
    AppLogger.error('农历加载失败', error);
    loading = null;
    setTimeout(() => {
      if (listeners.size > 0) ask();
    }, PAUSE);
  }
}

const ask = () => {
  loading ??= load();
};

function subscribe(listener: () => void): () => void {
  ask();
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** null until it has been loaded: until then a day is its number alone. */
export const useDateDisplayText = (): GetDateDisplayText | null =>
  useSyncExternalStore(subscribe, () => getText);
