// The theme that a signed-in user sees now. It follows their settings, the stored themes, the system and the clock.
import { makeAutoObservable, observableRef } from 'mobx';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { Preference } from '#core/schema/Preference.ts';
import { Theme } from '#core/schema/Theme.ts';
import { User } from '#core/schema/User.ts';
import { device } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { resolveTheme } from './resolveTheme.ts';
import { coerceThemeMode } from './ThemeMode.ts';
import type { ThemeRecord } from './ThemeRecord.ts';
import { getNextThemeSwitchAt } from './themeSchedule.ts';

/** Milliseconds: a little after the switch, so that the clock has surely passed it; and never at once again and again. */
const AFTER_SWITCH = 200;
const SHORTEST_WAIT = 500;

export class ActiveTheme {
  record: ThemeRecord;
  readonly #database: Database;
  readonly #user: User | null;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(database: Database, user: User | null) {
    this.#database = database;
    this.#user = user;
    this.record = this.#resolve();
    makeAutoObservable(this, { record: observableRef });
  }

  /** Gives back the function that ends the following. */
  start(): () => void {
    const update = () => this.update();
    const ends = [
      this.#preferences.subscribe(update),
      activeObjects(this.#database, Theme).subscribe(update),
      this.#database.objects(User).subscribe(update),
      device.appearance.subscribe(update),
      device.appState.subscribe((state) => {
        // Timers stand still while the app is in the background.
        if (state === 'active') update();
      }),
    ];
    update();
    return () => {
      for (const end of ends) end();
      clearTimeout(this.#timer);
    };
  }

  update(): void {
    const record = this.#resolve();
    if (!deepEqual(record, this.record)) this.record = record;
    this.#awaitNextSwitch();
  }

  get #preferences() {
    const owner = this.#user ?? SharedCommon.user;
    return activeObjects(this.#database, Preference).filtered('createdBy == $0', owner);
  }

  #resolve(): ThemeRecord {
    return resolveTheme({
      user: this.#user,
      preference: this.#preferences.items[0] ?? null,
      system: device.appearance.current(),
      now: new Date(),
      findTheme: (id) => activeObjects(this.#database, Theme).items.find(({ _id }) => _id === id) ?? null,
    });
  }

  #awaitNextSwitch(): void {
    clearTimeout(this.#timer);
    const preference = this.#preferences.items[0];
    const mode = coerceThemeMode(preference?.themeMode);
    const now = new Date();
    const next = getNextThemeSwitchAt(mode, preference?.themeLightAt, preference?.themeDarkAt, now);
    if (!next) return;
    const wait = next.getTime() - now.getTime() + AFTER_SWITCH;
    this.#timer = setTimeout(() => this.update(), Math.max(wait, SHORTEST_WAIT));
  }
}
