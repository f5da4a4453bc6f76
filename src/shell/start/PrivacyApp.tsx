// Nothing that involves an account happens before the user has agreed to the terms. Also the place where the app starts anew.
import { useEffect, useState } from 'react';
import { appEvents } from '#core/shared/appEvents.ts';
import { EVENT_REFRESH_APP } from '#core/constants.ts';
import { Shared } from '#core/shared/Shared.ts';
import { PrivacyStack } from './PrivacyStack.tsx';
import { RealApp } from './RealApp.tsx';

export function PrivacyApp() {
  const [isConsentRead, setIsConsentRead] = useState(false);
  /** Another number draws everything below anew. */
  const [restarts, setRestarts] = useState(0);

  useEffect(() => appEvents.subscribe(EVENT_REFRESH_APP, () => setRestarts((count) => count + 1)), []);
  useEffect(() => {
    void Shared.getHasShowPrivacy().then((flag) => {
      Shared.hasShowPrivacy = flag;
      setIsConsentRead(true);
    });
  }, []);

  if (!isConsentRead) return null;
  return Shared.hasShowPrivacy ? <RealApp key={restarts} /> : <PrivacyStack />;
}
