// What the app does by itself at its start, on every new day and after a journey: it hears what the other devices have to say, and sees
// to it that tasks ring in time, with or without a network.
import { syncHandler } from '#sync/syncHandler.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { afterFirstScreen } from './hideSplash.ts';
import { refreshReminders } from './refreshWidget.ts';
import { watchDay } from './watchDay.ts';

/** Milliseconds after the last change: many come together, and what moves on the screen comes first. */
const PAUSE = 2000;

/** Gives back the function that ends it. */
export function followDays(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const ends = [
    afterFirstScreen(() => void follow({ forceSync: true })),
    // A sync that runs already serves the new day, too.
    watchDay(() => void follow({ forceSync: !syncHandler.isSyncInProgress() }), { alsoHidden: true }),
    taskEvents.on(() => {
      clearTimeout(timer);
      timer = setTimeout(() => void refreshReminders(), PAUSE);
    }),
  ];
  return () => {
    clearTimeout(timer);
    for (const end of ends) end();
  };
}

/** Without a network the sync is over at once, and nothing follows it. */
async function follow({ forceSync }: { forceSync: boolean }): Promise<void> {
  await syncHandler.sync({ hideToast: true, updateSyncTime: true, forceSync });
  await refreshReminders();
}
