// Events that reach the whole app, without a payload.
import { EVENT_REFRESH_APP, EVENT_USER_CHANGED } from '#core/constants.ts';
import { listeners } from '#platform/listeners.ts';

const events = {
  [EVENT_REFRESH_APP]: listeners<void>(),
  [EVENT_USER_CHANGED]: listeners<void>(),
};
type AppEvent = keyof typeof events;

export const appEvents = {
  emit: (event: AppEvent): void => events[event].notify(),
  /** Gives back the function that ends the listening. */
  subscribe: (event: AppEvent, listener: () => void): (() => void) => events[event].subscribe(listener),
};
