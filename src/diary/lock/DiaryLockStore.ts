// Whether the diary is locked. Every screen that shows a word of it asks here, and shows nothing while it is.
import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { savePreference } from '#core/records/preferenceDocs.ts';
import type { Preference } from '#core/schema/Preference.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { device } from '#platform/device/device.ts';

interface LockSettings {
  /** A digest; empty: the diary has no lock. */
  password: string;
  timeoutMinutes: number;
}

/** Milliseconds. Whoever is back sooner has not really left. */
const SHORTEST_ABSENCE = 5000;
/** Milliseconds after a check in which changed settings don't lock. */
const JUST_VERIFIED = 60_000;
const MINUTE = 60_000;

const readSettings = (preference: Preference | null): LockSettings => ({
  password: preference?.diaryPassword ?? '',
  timeoutMinutes: preference?.diaryLockTimeoutMinutes ?? 0,
});

export class DiaryLockStore {
  /** Somebody has given the password, or none is needed. False until it is known when that was. */
  private isOpen = false;
  /** Epoch milliseconds; 0: never on this device. */
  private lastVerifyTime = 0;
  private settings = readSettings(null);
  private userId = '';
  /** When the app was left; null: it was not, or only to choose photos. */
  private leftAt: number | null = null;
  /** The next absence is none. */
  private isExcused = false;

  constructor() {
    makeAutoObservable<this, 'settings' | 'userId' | 'leftAt' | 'isExcused'>(this, {
      settings: observableRef,
      userId: false,
      leftAt: false,
      isExcused: false,
    });
  }

  /** Never without a password. */
  get isLocked(): boolean {
    return this.hasPassword && !this.isOpen;
  }

  get hasPassword(): boolean {
    return this.settings.password !== '';
  }

  /** 0: as soon as the app is left. */
  get lockTimeoutMinutes(): number {
    return this.settings.timeoutMinutes;
  }

  /** For the account that has just signed in: what another one was shown tells nothing about it. */
  initialize(preference: Preference | null): void {
    this.userId = SharedCommon.user?._id ?? '';
    this.isOpen = false;
    this.lastVerifyTime = 0;
    this.settings = readSettings(preference);
    void this.loadLastVerifyTime(this.userId);
  }

  /** Locks when the user comes back after too long. Gives back the function that ends it. */
  followApp(): () => void {
    this.leftAt = device.appState.current() === 'active' ? null : Date.now();
    return device.appState.subscribe((state) => {
      if (state === 'active') this.welcomeBack();
      else {
        this.leftAt = this.isExcused ? null : Date.now();
        this.isExcused = false;
      }
    });
  }

  /** Of the same account, from here or another device. */
  onPreferenceUpdated(preference: Preference | null): void {
    if (!preference) return;
    const before = this.settings;
    const settings = readSettings(preference);
    this.settings = settings;
    const isSame = settings.password === before.password && settings.timeoutMinutes === before.timeoutMinutes;
    if (isSame) return;
    if (!this.hasPassword) this.isOpen = true;
    else if (!this.isJustVerified && this.shouldLock()) this.isOpen = false;
  }

  /** After the password was given. Resolves when the time of it is stored. */
  async unlock(): Promise<void> {
    this.isOpen = true;
    this.lastVerifyTime = Date.now();
    await storeLastVerifyTime(this.userId, this.lastVerifyTime);
  }

  updateSettings({ lockTimeoutMinutes }: { lockTimeoutMinutes: number }): void {
    savePreference({ diaryLockTimeoutMinutes: lockTimeoutMinutes });
  }

  /** Choosing a photo hides the app once, which is no absence. Some browsers never say that nothing was chosen. */
  async stayOpenDuring(errand: () => Promise<void>): Promise<void> {
    this.isExcused = true;
    try {
      await errand();
    } finally {
      this.isExcused = false;
    }
  }

  private get isJustVerified(): boolean {
    const since = Date.now() - this.lastVerifyTime;
    return since >= 0 && since < JUST_VERIFIED;
  }

  private shouldLock(): boolean {
    return shouldLockDiary({
      hasPassword: this.hasPassword,
      timeoutMinutes: this.lockTimeoutMinutes,
      lastVerifyTime: this.lastVerifyTime,
      now: Date.now(),
    });
  }

  private welcomeBack(): void {
    if (this.leftAt === null) return;
    const away = Date.now() - this.leftAt;
    this.leftAt = null;
    // A clock that was set back tells nothing.
    if (away < 0 || away >= SHORTEST_ABSENCE) this.isOpen = !this.shouldLock();
  }

  private async loadLastVerifyTime(userId: string): Promise<void> {
    const time = await readLastVerifyTime(userId);
    // Another account has signed in, or somebody was quicker with the password.
    if (userId !== this.userId || this.lastVerifyTime > 0) return;
    runInAction(() => {
      this.lastVerifyTime = time;
      this.isOpen = !this.shouldLock();
    });
  }
}

export const diaryLockStore = new DiaryLockStore();

interface LockQuestion {
  hasPassword: boolean;
  timeoutMinutes: number;
  /** Epoch milliseconds, as is `now`; 0: never. One in the future is none: the clock was set back. */
  lastVerifyTime: number;
  now: number;
}

function shouldLockDiary({ hasPassword, timeoutMinutes, lastVerifyTime, now }: LockQuestion): boolean {
  if (!hasPassword) return false;
  if (lastVerifyTime === 0 || lastVerifyTime > now || timeoutMinutes === 0) return true;
  return now - lastVerifyTime >= timeoutMinutes * MINUTE;
}

const LAST_VERIFY_TIME = 'diary_last_verify_time';
/** Whose diary was opened then. */
const LAST_VERIFY_USER = 'diary_last_verify_user';

/** 0 when there is none that can be trusted. */
async function readLastVerifyTime(userId: string): Promise<number> {
  const { keyValue } = device;
  try {
    const [time, user] = await Promise.all([keyValue.get(LAST_VERIFY_TIME), keyValue.get(LAST_VERIFY_USER)]);
    return user === userId && time !== null && /^\d+$/.test(time) ? Number(time) : 0;
  } catch (error) {
    AppLogger.warn('日记的上次解锁时间无法读取', error);
    return 0;
  }
}

/** The old time goes first: whatever fails on the way, no account gets that of another. */
async function storeLastVerifyTime(userId: string, time: number): Promise<void> {
  const { keyValue } = device;
  try {
    await keyValue.remove(LAST_VERIFY_TIME);
    await keyValue.set(LAST_VERIFY_USER, userId);
    await keyValue.set(LAST_VERIFY_TIME, String(time));
  } catch (error) {
    AppLogger.warn('日记的解锁时间保存失败', error);
  }
}
