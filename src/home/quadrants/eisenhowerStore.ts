// Which days the quadrants show. The choice belongs to the device, not to an account.
import { makeAutoObservable, runInAction } from 'mobx';
import { StorageUtil } from '#core/shared/StorageUtil.ts';

export const EisenhowerType = { TODAY: 'TODAY', CALENDAR: 'CALENDAR', WEEK: 'WEEK' } as const;
export type EisenhowerType = (typeof EisenhowerType)[keyof typeof EisenhowerType];

const KEY = 'eisenhower-storage';

class EisenhowerStore {
  eisenhowerType: EisenhowerType = EisenhowerType.TODAY;

  constructor() {
    makeAutoObservable(this);
  }

  /** At the start of the app, so that the quadrants open as they were left. */
  async restore(): Promise<void> {
    const text = await StorageUtil.getStringWithKey(KEY);
    const stored = Object.values(EisenhowerType).find((type) => JSON.stringify(type) === text);
    runInAction(() => (this.eisenhowerType = stored ?? EisenhowerType.TODAY));
  }

  setEisenhowerType(type: EisenhowerType): void {
    this.eisenhowerType = type;
    void StorageUtil.setStringWithKey(KEY, JSON.stringify(type));
  }
}

export const eisenhowerStore = new EisenhowerStore();
