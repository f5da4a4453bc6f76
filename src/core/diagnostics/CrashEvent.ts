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

const LONGEST_MESSAGE = 300;
const STACK_LINES = 3;

function normalizeMessage(text: string): string {
  return text
    .replace(/https?:\/\/[^\s)]+/gi, '<url>')
    .replace(/[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}/gi, '<uuid>')
    .replace(/\/(Users|data\/user|var\/mobile)\/[^/\s]+/gi, '<path>')
    .replace(/\b[0-9a-f]{16,}\b/gi, '<id>')
    .replace(/\d+/g, '<n>')
    .slice(0, LONGEST_MESSAGE);
}

/** Reduces an error to a short text that stays the same when only numbers, ids, addresses or user paths differ. */
export function computeFingerprint({
  level,
  name,
  message,
  stack = '',
}: Pick<CrashEvent, 'level' | 'name' | 'message' | 'stack'>): string {
  const place = stack
    .split('\n')
    .slice(0, STACK_LINES)
    .map((line) => normalizeMessage(line.trim()))
    .join('|');
  const key = `${level}|${name}|${normalizeMessage(message)}|${place}`;
  let hash = 0;
  for (let i = 0; i < key.length; i++) hash = (Math.imul(hash, 31) + key.charCodeAt(i)) | 0;
  return Math.abs(hash).toString(36);
}
