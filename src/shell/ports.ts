// Joins the layers: what a lower one asks for, an upper one gives.
import { installSession } from '#account/installSession.ts';
import { navigation, palettes, syncWatchers, toast } from '#core/ports.ts';
import { queryModel } from '#core/records/recordLayer.ts';
import { User } from '#core/schema/User.ts';
import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';
import { AutoUploadManager } from '#sync/triggers/AutoUploadManager.ts';
import { SyncErrorLogUtils } from '#sync/errorLog/ErrorLog.ts';
import { OpenListCleanupManager } from '#sync/OpenListCleanupManager.ts';
import { returnLost } from '#sync/run/returnLost.ts';
import { nextTurn } from '#sync/run/SyncRun.ts';
import { syncServices } from '#sync/run/syncServices.ts';
import { watchedTransport } from '#sync/run/watchedTransport.ts';
import { alignCopies } from '#tasks/recurring/alignCopies.ts';
import { checkedAndCleanNotification, checkReminderInMonth } from '#tasks/reminders/checkReminderInMonth.ts';
import { tellIfRefused } from '#tasks/reminders/ringPermission.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { ensureAppliedOfficialThemes } from '#themes/market/themeMarket.ts';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { getPalette } from '#ui/theme/palettes.ts';
import { refreshReminders } from './effects/refreshWidget.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { noticesToUser } from './start/noticesToUser.ts';

/** Called once, before anything else of the app runs. */
export function fillPorts(): void {
  toast.fill({ error: showToastError, success: showToastSuccess, info: showToastInfo });
  palettes.fill({ getPalette });
  databaseNotices.fill(noticesToUser);
  installSession();
  taskEvents.on(tellIfRefused);
  navigation.fill({
    // Lower layers don't know the table of routes.
    navigate: (name, params) => rootNavigation.dispatch({ type: 'NAVIGATE', target: { name, params } }),
  });
  syncWatchers.fill({
    watchChanges: (database) => AutoUploadManager.getInstance().watch(database),
    reinitializeListCleanup: (database) => OpenListCleanupManager.getInstance().reinitialize(database),
  });
  syncServices.fill({
    postSyncSteps: [
      checkedAndCleanNotification,
      (run) => alignCopies(run.database, () => nextTurn(run)),
      ({ database, userId }) =>
        checkReminderInMonth(database, queryModel(User, userId, { realm: database }), true),
      refreshReminders,
      ensureAppliedOfficialThemes,
      // It may take minutes.
      async (run) => void returnLost(run),
    ],
    reports: SyncErrorLogUtils,
    transport: watchedTransport,
  });
}
