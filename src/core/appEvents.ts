// Events that reach the whole app, without a payload.
import type { EVENT_REFRESH_APP, EVENT_USER_CHANGED } from './constants.ts';

export type AppEvent = typeof EVENT_REFRESH_APP | typeof EVENT_USER_CHANGED;

const listeners = new Map<AppEvent, Set<() => void>>();

export const appEvents = {
  emit(event: AppEvent): void {
    for (const listener of [...(listeners.get(event) ?? [])]) listener();
  },

  /** Gives back the function that ends the listening. */
  subscribe(event: AppEvent, listener: () => void): () => void {
    const ofEvent = listeners.get(event) ?? new Set();
    listeners.set(event, ofEvent.add(listener));
    return () => ofEvent.delete(listener);
  },
};
