// A phone that exists only in tests.
import type { DeviceInfo } from './DeviceInfo.ts';

/**
 * Each call builds a new object with the same fixed values, so what one test changes in its own
 * reaches no other.
 */
export function memoryDeviceInfo(): DeviceInfo {
  return {
    appVersion: '1.0.0',
    buildNumber: '1',
    model: 'Test phone',
    brand: 'Test',
    osVersion: '34',
    isTablet: false,
    pixelRatio: 2,
    installerPackage: '',
    getDeviceName: () => Promise.resolve('Phone of a test'),
    getUniqueId: () => Promise.resolve('test-device'),
  };
}
