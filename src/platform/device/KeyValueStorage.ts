// Small texts of this device, kept across restarts. Every call may reject: storage can be full or refused.

export interface KeyValueStorage {
  /** null when nothing is stored under the key. */
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(...keys: string[]): Promise<void>;
  clear(): Promise<void>;
}
