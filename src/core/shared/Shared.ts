// What the whole process knows: who is signed in, which database is open, and what the shell lends to code that is no screen.
// Asynchronous runs take their account with them instead of reading it here after a wait.
import {
  ACCESS_TOKEN,
  EVENT_USER_CHANGED,
  HAS_SHOW_PRIVACY,
  type HomeDrawerPage,
  STORAGE_LAST_USERID,
} from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { navigation, type StoreContext, syncWatchers } from '#core/ports.ts';
import type { Preference } from '#core/schema/Preference.ts';
import type { User } from '#core/schema/User.ts';
import { device, type HapticKind, type LoadedSound } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { appEvents } from './appEvents.ts';
import { SharedCommon } from './SharedCommon.ts';
import { StorageUtil } from './StorageUtil.ts';

/** Milliseconds that the screens get to read the new database before the watchers do. */
const WATCHER_DELAY = 200;

export class Shared {
  static readonly navigationRef = navigation;
  /** The link that started the app, once it was followed. */
  static initialURL = '';

  /** The account that was signed in last. */
  static lastQBid = '';
  static hasShowPrivacy = false;
  static drawerType: HomeDrawerPage | null = null;

  static baseStore: StoreContext | null = null;
  /** Spelt as in the records, see `perferenceId`. */
  static perference: Preference | null = null;
  /** The sound of a finished task. */
  static sound: LoadedSound | null = null;

  static get user(): User | null {
    return SharedCommon.user;
  }

  static get realm(): Database | null {
    return SharedCommon.realm;
  }

  /** An empty token erases the stored one. Rejects when the storage does. */
  static async saveToken(token: string): Promise<void> {
    const { protectedStorage } = device;
    if (token === '') await protectedStorage.remove(ACCESS_TOKEN);
    else await protectedStorage.set(ACCESS_TOKEN, token);
    device.authManager?.updateToken(token);
  }

  static getHasShowPrivacy(): Promise<boolean> {
    return StorageUtil.getBoolWithKey(HAS_SHOW_PRIVACY);
  }

  static setHasShowPrivacy(flag: boolean): void {
    Shared.hasShowPrivacy = flag;
    void StorageUtil.setBoolWithKey(HAS_SHOW_PRIVACY, flag);
  }

  static updateUser(user: User | null): void {
    SharedCommon.updateUser(user);
    appEvents.emit(EVENT_USER_CHANGED);
  }

  static updateRealm(database: Database): void {
    SharedCommon.updateRealm(database);
    setTimeout(() => {
      if (database !== SharedCommon.realm || database.isClosed) return;
      syncWatchers.watchChanges(database);
      syncWatchers.reinitializeListCleanup(database);
    }, WATCHER_DELAY);
  }

  static updateDrawerType(page: HomeDrawerPage): void {
    Shared.drawerType = page;
    void StorageUtil.setDrawerType(page);
  }

  static updateLastQbid(id: string): void {
    Shared.lastQBid = id;
    void StorageUtil.setStringWithKey(STORAGE_LAST_USERID, id);
  }

  static async updateSound(fileName: string): Promise<void> {
    try {
      const loaded = await device.sounds.load(fileName);
      Shared.sound?.release();
      Shared.sound = loaded;
      AppLogger.log('音效加载成功 时长: ', loaded.duration, '秒, 声道数: ', loaded.channelCount);
    } catch (error) {
      AppLogger.warn('音效加载失败', error);
    }
  }

  /** Every kind is played as a medium impact: the light one can't be felt on many phones. */
  static triggerFeedback(_kind: HapticKind = 'impactLight'): void {
    device.haptics.trigger('impactMedium');
  }
}
