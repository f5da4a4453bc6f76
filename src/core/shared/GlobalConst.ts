// Flags and facts of the running process; each start begins with the values below.

/** What the server is told of this device with every call. */
export interface UserDeviceInfo {
  deviceId: string;
  deviceName: string;
  deviceModel: string;
  platform: string;
  osVersion: string;
}

export class GlobalConst {
  /** Developer mode. */
  static showTestModal = false;
  /** The app is registered with WeChat. */
  static hasInitWx = false;
  /** Empty texts until start-up has asked the device. */
  static deviceInfo: UserDeviceInfo = {
    deviceId: '',
    deviceName: '',
    deviceModel: '',
    platform: '',
    osVersion: '',
  };
}
