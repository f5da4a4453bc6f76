// The version that the app gives itself out as: the installed one, unless a developer looks at what another one would be told.
import { makeAutoObservable } from 'mobx';
import { device } from '#platform/device/device.ts';

class AppVersion {
  /** Ends with the process. */
  override: string | null = null;

  constructor() {
    makeAutoObservable(this);
  }

  get effective(): string {
    return this.override ?? device.info.appVersion;
  }

  /** A blank text is none. */
  setOverride(version: string | null): void {
    this.override = version?.trim() || null;
  }
}

export const appVersion = new AppVersion();
