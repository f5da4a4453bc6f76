// Secrets in IndexedDB: encrypted texts, and beside them a key that the browser shows to no script.
import type { DeviceDatabase } from './deviceDatabase.ts';
import { encryptedStorage, makeSecretKey } from './encryptedStorage.ts';
import { installationValue } from './installationValue.ts';
import { keyedStore } from './keyedStore.ts';
import type { KeyValueStorage } from './KeyValueStorage.ts';

export const browserProtectedStorage = (database: DeviceDatabase): KeyValueStorage =>
  encryptedStorage(keyedStore(database, 'secrets'), () =>
    installationValue(database, 'secretKey', makeSecretKey),
  );
