// Changes of one class since a position, as a download carries them.
import type { ChangeLog, Position, Stretch } from '../storage/ChangeLog.ts';
import type { WireRecord } from '../storage/RecordStore.ts';

export interface ModelEntry {
  modelName: string;
  changes: WireRecord[];
  /** The new position; the given one when nothing is new. */
  lastSyncTime: string | null;
  lastId: string | null;
  hasMore: boolean;
}

/** What still fits on a page. The record that uses up the characters is the last one. */
export interface Room {
  records: number;
  characters: number;
}

/** Long diaries must not make a page that a slow connection never brings to its end. */
const CHARACTERS_PER_PAGE = 2_000_000;

export const newRoom = (records: number): Room => ({ records, characters: CHARACTERS_PER_PAGE });

export const toIsoTime = (stamp: number): string => new Date(stamp).toISOString();

export function readModel(log: ChangeLog, stretch: Stretch, room: Room): ModelEntry {
  const changes: WireRecord[] = [];
  let last: Position = stretch.after;
  let hasMore = false;
  for (const change of log.read(stretch)) {
    hasMore = room.records <= 0 || room.characters <= 0;
    if (hasMore) break;
    changes.push(JSON.parse(change.json) as WireRecord);
    last = change;
    room.records -= 1;
    room.characters -= change.json.length;
  }
  return {
    modelName: stretch.model,
    changes,
    lastSyncTime: last.stamp === 0 ? null : toIsoTime(last.stamp),
    lastId: last.id || null,
    hasMore,
  };
}
