// Whether a developer looks at the app as another user, for screens.
import { useEffect } from 'react';
import { useObserved } from '#core/screen/useObserved.ts';
import { impersonationStore } from './impersonationStore.ts';

/** Nothing happens when the time is up: a screen that stays finds out when it renders again. */
export function useImpersonating(): boolean {
  useEffect(() => void impersonationStore.hydrateImpersonation(), []);
  return useObserved(() => impersonationStore.getImpersonationSession() !== null);
}
