// Log lines by weight. They are in Chinese, and whoever logs a call's body masks its secrets first.

export const LogLevel = { NONE: 0, ERROR: 1, WARN: 2, LOG: 3 } as const;
export type LogLevel = (typeof LogLevel)[keyof typeof LogLevel];

export class Logger {
  /** The lightest lines that are still written, by all loggers. */
  static level: LogLevel = LogLevel.LOG;

  readonly #prefix: string;

  constructor(prefix = '') {
    this.#prefix = prefix;
  }

  log(first: string, ...rest: unknown[]): void {
    if (Logger.level >= LogLevel.LOG) console.log(this.#prefix + first, ...rest);
  }

  warn(first: string, ...rest: unknown[]): void {
    if (Logger.level >= LogLevel.WARN) console.warn(this.#prefix + first, ...rest);
  }

  error(first: string, ...rest: unknown[]): void {
    if (Logger.level >= LogLevel.ERROR) console.error(this.#prefix + first, ...rest);
  }
}

/** Whatever no other logger is for. */
export const AppLogger = new Logger();
export const ApiLogger = new Logger('[API] ');
export const SyncLogger = new Logger();
export const SyncCleanLogger = new Logger('[SyncClean] ');

const SECRET_FIELD = /token|secret|password|^(wx|sms|email)?code$/i;

/** A copy of a call's body for the log, in which nobody can read a credential. */
export function maskSecrets(value: unknown): unknown {
  const text = JSON.stringify(value, (field, part: unknown) =>
    SECRET_FIELD.test(field) && part !== null && part !== '' ? '***' : part,
  );
  return text === undefined ? undefined : (JSON.parse(text) as unknown);
}
