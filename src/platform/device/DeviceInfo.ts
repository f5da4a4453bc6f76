// What the device says of itself.

export interface DeviceInfo {
  readonly appVersion: string;
  readonly buildNumber: string;
  readonly model: string;
  readonly brand: string;
  readonly osVersion: string;
  readonly isTablet: boolean;
  /** Screen pixels for one layout pixel. */
  readonly pixelRatio: number;
  /** Empty where nobody tells which store installed the app. */
  readonly installerPackage: string;
  getDeviceName(): Promise<string>;
  /** Stays the same for this installation. */
  getUniqueId(): Promise<string>;
}
