// A database in the phone's own files: each save appends a line, and of several entries for a record the last one counts.
import type { Entry, Storage } from '#platform/objectdb/Storage.ts';
import type { FilesBridge } from './filesBridge.ts';

export function androidStorage(bridge: FilesBridge, path: string): Storage {
  const address = `/own/${path.slice(1).replaceAll('/', '.')}`;
  let saves = 0;
  return {
    async load() {
      const answer = await fetch(address);
      if (answer.status === 404) return [];
      if (!answer.ok) throw new Error(`The database can't be read: ${path}`);
      const latest = new Map<number, Entry>();
      for (const line of (await answer.text()).split('\n')) {
        for (const entry of readLine(line)) latest.set(entry[0], entry);
      }
      return [...latest.values()].filter(([, , row]) => row).sort(([a], [b]) => a - b);
    },
    async save(entries) {
      const number = `${Date.now()}-${saves++}`;
      bridge.handOver(number, JSON.stringify(entries, markDate));
      const answer = await fetch(`${address}?${number}`);
      if (!answer.ok) throw new Error(`The database can't be saved: ${path}`);
    },
    close: () => Promise.resolve(),
  };
}

/** Rows hold their dates as numbers, but dictionaries in them can hold real ones. */
function markDate(this: unknown, key: string, value: unknown): unknown {
  const original = (this as Record<string, unknown>)[key];
  return original instanceof Date ? { $date: original.getTime() } : value;
}

const isMarked = (value: unknown): value is { $date: number } =>
  typeof value === 'object' && value !== null && '$date' in value;

const revive = (_: string, value: unknown) => (isMarked(value) ? new Date(value.$date) : value);

/** A line that a crash has cut off was never confirmed. */
function readLine(line: string): Entry[] {
  try {
    // Looking at every value takes four times as long.
    return JSON.parse(line, line.includes('"$date"') ? revive : undefined) as Entry[];
  } catch {
    return [];
  }
}
