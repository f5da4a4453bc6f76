// Keeps crashes and errors until the server has them, also across restarts. It never throws: it runs where things already went wrong.
import { PLATFORM } from '#core/constants.ts';
import { session } from '#core/ports.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { textOf } from '#core/texts.ts';
import { device } from '#platform/device/device.ts';
import { computeFingerprint, type CrashEvent } from './CrashEvent.ts';
import { AppLogger } from './Logger.ts';

const STORAGE_KEY = 'crash_fallback_queue';
const BATCH_SIZE = 10;
const LONGEST_QUEUE = 50;
// Milliseconds.
const MERGE_WINDOW = 60_000;
const FLUSH_INTERVAL = 5000;
// Characters.
const LONGEST_NAME = 200;
const LONGEST_MESSAGE = 500;
const LONGEST_STACK = 4000;
const LONGEST_STORED_TEXT = 524_288;

/**
 * Captured errors are merged by fingerprint or appended to the pending events, which an interval
 * uploads in batches, oldest first. An event leaves the queue when the server has taken it or when
 * space runs out, and each flush of a queue with events ends by writing what is left to storage.
 */
export class CrashQueue {
  /** Resolves to whether the server took the events. */
  readonly #upload: (events: CrashEvent[]) => Promise<boolean>;
  #release = '';
  #dist = '';
  #isInitialized = false;
  /**
   * Keeps a second flush from sending the same batch while the first still waits for the server.
   */
  #isFlushing = false;
  /** Oldest first. */
  #pending: CrashEvent[] = [];
  /**
   * By fingerprint. The event is the same object as in the pending list, so counting here changes
   * what will be sent. An entry outlives its upload, so that repeats within the window don't queue
   * a new event.
   */
  readonly #recent = new Map<string, { lastTs: number; event: CrashEvent }>();

  constructor(upload: (events: CrashEvent[]) => Promise<boolean>) {
    this.#upload = upload;
  }

  /** Starts the uploads, for as long as the process lives; only the first call counts. */
  init({ release, dist }: { release: string; dist: string }): void {
    // A second call would start a second interval and restore the stored events twice.
    if (this.#isInitialized) return;
    this.#isInitialized = true;
    this.#release = release;
    this.#dist = dist;
    setInterval(() => void this.#flush(), FLUSH_INTERVAL);
    void this.#restore();
  }

  captureFatal(error: unknown): void {
    this.#capture('fatal', error);
  }

  captureCritical(error: unknown): void {
    this.#capture('error', error);
  }

  #capture(level: CrashEvent['level'], error: unknown): void {
    if (GlobalConst.showTestModal) {
      AppLogger.log(`【crash-fallback】capture${level === 'fatal' ? 'Fatal' : 'Critical'}`, error);
      return;
    }
    const now = Date.now();
    const { name, message, stack } = describe(error);
    const fingerprint = computeFingerprint({ level, name, message, stack });

    // The window runs from the last repeat, not the first: a fault that comes back every 30
    // seconds stays one event however long it goes on.
    for (const [key, { lastTs }] of this.#recent) if (now - lastTs >= MERGE_WINDOW) this.#recent.delete(key);
    const repeated = this.#recent.get(fingerprint);
    if (repeated) {
      repeated.event.count += 1;
      repeated.lastTs = now;
      return;
    }

    const event: CrashEvent = {
      clientId: GlobalConst.deviceInfo.deviceId || 'unknown',
      ts: now,
      level,
      name: name.slice(0, LONGEST_NAME),
      message,
      stack,
      fingerprint,
      count: 1,
      release: this.#release,
      dist: this.#dist,
      platform: PLATFORM,
    };
    this.#recent.set(fingerprint, { lastTs: now, event });
    this.#pending.push(event);
    this.#dropSurplus();
    // The process may be about to end. This write starts before the upload, whose own write has to
    // wait for the server's answer.
    if (level === 'fatal') void this.#store();
    if (level === 'fatal' || this.#pending.length >= BATCH_SIZE) void this.#flush();
  }

  /** Fatal events go last. */
  #dropSurplus(): void {
    while (this.#pending.length > LONGEST_QUEUE) {
      // With nothing but fatal events left, findIndex gives -1, which becomes 0: the oldest one
      // goes. If only the first of 51 is fatal, index 1 goes instead.
      const oldestMinor = this.#pending.findIndex(({ level }) => level !== 'fatal');
      this.#pending.splice(Math.max(oldestMinor, 0), 1);
    }
  }

  async #flush(): Promise<void> {
    if (this.#isFlushing || this.#pending.length === 0) return;
    // With nobody signed in nothing is sent, but the queue is still stored below.
    if (session.getUid() !== '') {
      this.#isFlushing = true;
      const batch = this.#pending.slice(0, BATCH_SIZE);
      // A rejected upload counts as not taken, so the batch stays for the next flush.
      const isTaken = await this.#upload(batch).catch(() => false);
      // Compared by identity, not cut off by position: captures during the upload may have added
      // events or pushed some of the batch out.
      if (isTaken) this.#pending = this.#pending.filter((event) => !batch.includes(event));
      this.#isFlushing = false;
    }
    await this.#store();
  }

  async #store(): Promise<void> {
    try {
      if (this.#pending.length === 0) {
        await device.keyValue.remove(STORAGE_KEY);
        return;
      }
      let text = JSON.stringify(this.#pending);
      if (text.length > LONGEST_STORED_TEXT) {
        // Too long a text costs all the minor events, in memory as well as in storage.
        this.#pending = this.#pending.filter(({ level }) => level === 'fatal').slice(-LONGEST_QUEUE);
        text = JSON.stringify(this.#pending);
      }
      await device.keyValue.set(STORAGE_KEY, text);
    } catch (error) {
      AppLogger.warn('崩溃队列保存失败', error);
    }
  }

  /**
   * Restored events are not entered among the recent ones, so a fault that happens again after a
   * restart makes a new event.
   */
  async #restore(): Promise<void> {
    try {
      const events: unknown = JSON.parse((await device.keyValue.get(STORAGE_KEY)) ?? '[]');
      if (Array.isArray(events)) this.#pending.push(...(events as CrashEvent[]));
    } catch (error) {
      // The captures of this run are kept, and the write below replaces or removes the unreadable
      // text.
      AppLogger.warn('已保存的崩溃队列无法读取，已丢弃', error);
    }
    // Stored and new events together may exceed the limit.
    this.#dropSurplus();
    await this.#store();
    await this.#flush();
  }
}

/**
 * Anything can be thrown. Object() turns null and undefined into an empty object, so that reading
 * the fields doesn't throw, and missing texts get fallbacks. The lengths are cut here, before the
 * fingerprint is made.
 */
function describe(error: unknown): { name: string; message: string; stack?: string } {
  if (typeof error === 'string') return { name: 'Error', message: error.slice(0, LONGEST_MESSAGE) };
  const { name, message, stack } = Object(error) as Record<string, unknown>;
  return {
    name: textOf(name) || 'UnknownError',
    message: textOf(message).slice(0, LONGEST_MESSAGE) || '未知错误',
    stack: textOf(stack).slice(0, LONGEST_STACK) || undefined,
  };
}
