// Whether a developer looks at the app as another user, for screens.
import { reaction } from 'mobx';
import { useEffect, useSyncExternalStore } from 'react';
import { impersonationStore } from './impersonationStore.ts';

const isImpersonating = () => impersonationStore.getImpersonationSession() !== null;
const subscribe = (onChange: () => void) => reaction(isImpersonating, onChange);

/** Nothing happens when the time is up: a screen that stays finds out when it renders again. */
export function useImpersonating(): boolean {
  useEffect(() => void impersonationStore.hydrateImpersonation(), []);
  return useSyncExternalStore(subscribe, isImpersonating);
}
