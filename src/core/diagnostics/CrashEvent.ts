// One kind of crash as the server is told of it; repeats only count.

export interface CrashEvent {
  /** The device's unique id, "unknown" before it was read. */
  clientId: string;
  /** First occurrence, epoch milliseconds. */
  ts: number;
  level: 'fatal' | 'error';
  name: string;
  message: string;
  stack?: string;
  fingerprint: string;
  count: number;
  /** The app's version and build number. */
  release: string;
  dist: string;
  platform: string;
}
