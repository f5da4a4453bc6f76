// Secrets of this device, encrypted at rest. Its keys share nothing with those of the key-value storage.
import type { KeyValueStorage } from './KeyValueStorage.ts';

export type ProtectedStorage = KeyValueStorage;
