// Each account's sync settings, and when it was last synchronised and reset on this device.
import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { accountKey } from '#core/shared/StorageUtil.ts';
import { appEvents } from '#core/shared/appEvents.ts';
import { EVENT_USER_CHANGED } from '#core/constants.ts';
import { session } from '#core/ports.ts';
import { device } from '#platform/device/device.ts';

interface SyncSettings {
  /** Whether the app synchronises by itself, again and again. */
  autoSyncEnabled: boolean;
  /** Seconds between two such syncs. */
  syncFrequency: number;
  lastSyncTime: Date | null;
  lastResetSyncTime: Date | null;
}

export const SYNC_FREQUENCY_OPTIONS = [
  { label: '15秒', value: 15, description: '极频繁同步，可能影响性能' },
  { label: '30秒', value: 30, description: '快速同步，数据实时性好' },
  { label: '1分钟', value: 60, description: '及时同步，平衡性能与实时性' },
  { label: '2分钟', value: 120, description: '适中同步，推荐日常使用' },
  { label: '3分钟', value: 180, description: '标准同步频率（推荐）' },
  { label: '5分钟', value: 300, description: '较慢同步，仅适合低频率使用' },
] as const;

const DEFAULTS: SyncSettings = {
  autoSyncEnabled: false,
  syncFrequency: 300,
  lastSyncTime: null,
  lastResetSyncTime: null,
};
const GUEST = 'guest';

class SyncSettingsStore {
  private settings = DEFAULTS;
  private accountId = GUEST;
  /** What changed while the account's stored settings were being read; null once they are here. */
  private changedWhileLoading: Partial<SyncSettings> | null = null;

  constructor() {
    makeAutoObservable<this, 'settings' | 'changedWhileLoading'>(
      this,
      { settings: observableRef, changedWhileLoading: false },
      { autoBind: true },
    );
  }

  get autoSyncEnabled(): boolean {
    return this.settings.autoSyncEnabled;
  }

  get syncFrequency(): number {
    return this.settings.syncFrequency;
  }

  get lastSyncTime(): Date | null {
    return this.settings.lastSyncTime;
  }

  get lastResetSyncTime(): Date | null {
    return this.settings.lastResetSyncTime;
  }

  setAutoSyncEnabled(autoSyncEnabled: boolean): void {
    this.change({ autoSyncEnabled });
  }

  setSyncFrequency(syncFrequency: number): void {
    this.change({ syncFrequency });
  }

  /** The account is named because a sync may end before the rest of the app has followed a change of account. */
  stamp(accountId: string, times: Pick<Partial<SyncSettings>, 'lastSyncTime' | 'lastResetSyncTime'>): void {
    this.follow(accountId);
    this.change(times);
  }

  getFrequencyOption(seconds: number) {
    return SYNC_FREQUENCY_OPTIONS.find(({ value }) => value === seconds);
  }

  /** Turns to the settings of another account; an empty id stands for nobody's. */
  follow(userId: string): void {
    const accountId = userId || GUEST;
    if (accountId === this.accountId) return;
    this.accountId = accountId;
    this.settings = DEFAULTS;
    void this.load(accountId);
  }

  private async load(accountId: string): Promise<void> {
    const changes: Partial<SyncSettings> = {};
    this.changedWhileLoading = changes;
    try {
      const stored = await device.keyValue.get(accountKey('syncSettings', accountId));
      if (this.changedWhileLoading !== changes) return;
      runInAction(() => {
        this.settings = { ...readSettings(stored), ...changes };
        this.changedWhileLoading = null;
      });
      this.save();
    } catch (error) {
      AppLogger.warn('同步设置无法读取', error);
    }
  }

  private change(changes: Partial<SyncSettings>): void {
    this.settings = { ...this.settings, ...changes };
    if (this.changedWhileLoading) Object.assign(this.changedWhileLoading, changes);
    else this.save();
  }

  private save(): void {
    device.keyValue
      .set(accountKey('syncSettings', this.accountId), JSON.stringify(this.settings))
      .catch((error: unknown) => AppLogger.warn('同步设置保存失败', error));
  }
}

function readSettings(text: string | null): SyncSettings {
  const { autoSyncEnabled, syncFrequency, lastSyncTime, lastResetSyncTime } = parseObject(text);
  return {
    autoSyncEnabled: autoSyncEnabled === true,
    syncFrequency: typeof syncFrequency === 'number' ? syncFrequency : DEFAULTS.syncFrequency,
    lastSyncTime: readTime(lastSyncTime),
    lastResetSyncTime: readTime(lastResetSyncTime),
  };
}

function parseObject(text: string | null): Record<string, unknown> {
  try {
    return Object(JSON.parse(text ?? '{}')) as Record<string, unknown>;
  } catch {
    return {};
  }
}

/** An unreadable time counts as none: the next sync or reset may then go ahead. */
function readTime(text: unknown): Date | null {
  const time = new Date(typeof text === 'string' ? text : Number.NaN);
  return Number.isNaN(time.getTime()) ? null : time;
}

export const syncSettingsStore = new SyncSettingsStore();

appEvents.subscribe(EVENT_USER_CHANGED, () => syncSettingsStore.follow(session.getUid()));
