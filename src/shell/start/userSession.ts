// What lives as long as a signed-in user's screens: their stores, and everything that follows their settings.
import { autorun, makeAutoObservable, observableRef } from 'mobx';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import type { StoreContext } from '#core/ports.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Preference } from '#core/schema/Preference.ts';
import type { User } from '#core/schema/User.ts';
import { Shared } from '#core/shared/Shared.ts';
import { diaryLockStore } from '#diary/lock/DiaryLockStore.ts';
import { device } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { featureConfigStore } from '#settings/featureConfigStore.ts';
import { createStoreContext } from '#services/useStores.ts';
import { migrateLegacyDarkThemePreference } from '#sync/migrations/migrateLegacyDarkThemePreference.ts';
import { taskOrderStore } from '#tasks/order/taskOrderStore.ts';
import type { ActiveTheme } from '#ui/theme/ActiveTheme.ts';
import { coerceThemeMode } from '#ui/theme/ThemeMode.ts';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';

/** They take up the settings of each account, and every change of them. */
const followers = [featureConfigStore, weekStartStore, taskOrderStore, diaryLockStore];

class UserSession {
  /** null until everything is published that screens rely on. */
  stores: StoreContext | null = null;

  constructor() {
    makeAutoObservable(this, { stores: observableRef });
  }

  /** Gives back the function that ends it. */
  begin(database: Database, user: User, theme: ActiveTheme): () => void {
    const stores = createStoreContext({ user, diaryLockStore, featureConfigStore }, theme);
    Shared.updateUser(user);
    Shared.baseStore = stores;
    const endFollowing = followPreference(database, user, theme);
    const endLocking = diaryLockStore.followApp();
    this.stores = stores;
    void uploadStore.resume(user._id);
    return () => {
      endFollowing();
      endLocking();
      if (this.stores === stores) this.end();
    };
  }

  private end(): void {
    this.stores = null;
  }
}

export const userSession = new UserSession();

function followPreference(database: Database, user: User, theme: ActiveTheme): () => void {
  const preferences = activeObjects(database, Preference).filtered('createdBy == $0', user);
  const publish = () => {
    migrateLegacyDarkThemePreference();
    Shared.perference = preferences.items[0] ?? null;
  };
  const colour = () => followTheme(theme.record, Shared.perference);

  publish();
  for (const store of followers) store.initialize(Shared.perference);
  const endListening = preferences.subscribe(() => {
    publish();
    colour();
    for (const store of followers) store.onPreferenceUpdated(Shared.perference);
  });
  const endColouring = autorun(colour);
  // A phone that turns dark in the evening takes along only who wants it.
  const endWatching = device.appearance.subscribe(colour);
  return () => {
    endListening();
    endColouring();
    endWatching();
    device.appearance.override(null);
  };
}

/** Brings what the system draws around the app into the colours of the theme. */
function followTheme({ isDark, colors }: ThemeRecord, preference: Preference | null): void {
  const followsSystem =
    !preference || (coerceThemeMode(preference.themeMode) === 'auto' && preference.darkThemeId);
  const scheme = isDark ? 'dark' : 'light';
  if (followsSystem) device.appearance.override(null);
  else if (device.appearance.current() !== scheme) device.appearance.override(scheme);
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', colors.bg);
  // In place of what `public/firstColor.js` gave the page
  document.documentElement.style.background = '';
  // The next start begins in this colour.
  localStorage.setItem('LAST_BACKGROUND', colors.bg);
}
