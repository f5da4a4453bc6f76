// Changes of one class since a position, as a download carries them.
import type { ChangeLog, Position, Stretch } from '../storage/ChangeLog.ts';
import { WrittenJson } from '../reply.ts';

export interface ModelEntry {
  modelName: string;
  changes: WrittenJson[];
  /** The new position; the given one when nothing is new. */
  lastSyncTime: string | null;
  lastId: string | null;
  hasMore: boolean;
}

/** What still fits on a page. The record that uses up the bytes is the last one. */
export interface Room {
  records: number;
  bytes: number;
}

/** Long diaries must not make a page that a slow connection never brings to its end. */
const BYTES_PER_PAGE = 2_000_000;

export const newRoom = (records: number): Room => ({ records, bytes: BYTES_PER_PAGE });

export const toIsoTime = (stamp: number): string => new Date(stamp).toISOString();

export function readModel(log: ChangeLog, stretch: Stretch, room: Room): ModelEntry {
  const changes: WrittenJson[] = [];
  let last: Position = stretch.after;
  let hasMore = false;
  for (const change of log.read(stretch)) {
    hasMore = room.records <= 0 || room.bytes <= 0;
    if (hasMore) break;
    changes.push(new WrittenJson(change.json));
    last = change;
    room.records -= 1;
    room.bytes -= change.json.length;
  }
  return {
    modelName: stretch.model,
    changes,
    lastSyncTime: last.stamp === 0 ? null : toIsoTime(last.stamp),
    lastId: last.id || null,
    hasMore,
  };
}
