// Older versions kept a dark theme in the one slot there was. It moves into the dark slot, and a light theme takes its place.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { activeObjects, queryModel } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { Preference } from '#core/schema/Preference.ts';
import { Theme } from '#core/schema/Theme.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { completeModel } from './completeModel.ts';

interface Account {
  database: Database;
  userId: string | undefined;
}

function currentAccount(): Account {
  const { realm, user } = currentOwner();
  return { database: realm, userId: user?._id };
}

/** Whether the preference changed. Uses the open write transaction, if there is one. */
export function migrateLegacyDarkThemePreference(account?: Account): boolean {
  try {
    return migrate(account ?? currentAccount());
  } catch (error) {
    SyncLogger.error('【SYNC】深色 themeId 迁移失败:', error);
    return false;
  }
}

function migrate({ database, userId }: Account): boolean {
  if (!userId) return false;
  const [preference] = activeObjects(database, Preference).filtered('createdBy == $0', userId).items;
  if (!preference || preference.darkThemeId || !isObjectId(preference.themeId)) return false;
  const { themeId, themeMode } = preference;
  if (!queryModel(Theme, themeId, { realm: database })?.isDark) return false;

  const builtIn = activeObjects(database, Theme).filtered('type == "pure" AND isDark != true');
  const [light] = builtIn.sorted('orderPriority').items;
  if (!light) return false;

  const move = () =>
    completeModel(preference, {
      themeId: light._id,
      darkThemeId: themeId,
      ...((!themeMode || themeMode === 'light') && { themeMode: 'dark' }),
    });
  if (database.isInTransaction) move();
  else database.write(move);
  return true;
}
