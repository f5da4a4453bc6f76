// Gives calendars the text under each day. The lunar calendar is half as large as the rest of the app, so it is loaded only
// when a calendar is on show.
import { useSyncExternalStore } from 'react';

export type GetDateDisplayText = typeof import('./getDateDisplayText.ts').getDateDisplayText;

let getText: GetDateDisplayText | null = null;
let loading: Promise<void> | null = null;
const listeners = new Set<() => void>();

async function load(): Promise<void> {
  try {
    getText = (await import('./getDateDisplayText.ts')).getDateDisplayText;
    for (const listener of listeners) listener();
  } catch (error) {
    // The next calendar asks again.
    loading = null;
    console.error('The lunar calendar could not be loaded.', error);
  }
}

function subscribe(listener: () => void): () => void {
  loading ??= load();
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** null until it has been loaded: until then a day is its number alone. */
export const useDateDisplayText = (): GetDateDisplayText | null =>
  useSyncExternalStore(subscribe, () => getText);
