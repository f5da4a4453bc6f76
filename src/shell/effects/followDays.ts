// What the app does by itself at its start and on every new day: it brings the data up to date, and makes sure that series
// go on ringing, with or without a network.
import { session } from '#core/ports.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { keepSeriesRingingAlone } from '#tasks/reminders/keepSeriesRinging.ts';
import { afterFirstScreen } from './hideSplash.ts';
import { refreshReminders } from './refreshWidget.ts';
import { watchDay } from './watchDay.ts';

/** Gives back the function that ends it. */
export function followDays(): () => void {
  const endStart = afterFirstScreen(() => void begin());
  const endDays = watchDay(() => void keepRinging());
  return () => {
    endStart();
    endDays();
  };
}

/** What other devices have to say comes first. Without a network the sync is over at once. */
async function begin(): Promise<void> {
  await syncHandler.sync({ hideToast: true, updateSyncTime: true, forceSync: true });
  await keepRinging();
}

async function keepRinging(): Promise<void> {
  const { realm } = SharedCommon;
  if (realm && !realm.isClosed) await keepSeriesRingingAlone(realm, session.getUid());
  await refreshReminders();
}
