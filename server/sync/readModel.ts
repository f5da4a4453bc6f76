// Changes of one class since a position, as a download carries them.
import type { ChangeLog, Stretch } from '../storage/ChangeLog.ts';
import type { WireRecord } from '../storage/RecordStore.ts';

export interface ModelEntry {
  modelName: string;
  changes: WireRecord[];
  /** The new position; the given one when nothing is new. */
  lastSyncTime: string | null;
  lastId: string | null;
  hasMore: boolean;
}

export const toIsoTime = (stamp: number): string => new Date(stamp).toISOString();

export function readModel(log: ChangeLog, stretch: Stretch, limit: number): ModelEntry {
  const found = log.read(stretch, limit + 1);
  const page = found.slice(0, limit);
  const { stamp, id } = page.at(-1) ?? stretch.after;
  return {
    modelName: stretch.model,
    changes: page.map(({ json }) => JSON.parse(json) as WireRecord),
    lastSyncTime: stamp === 0 ? null : toIsoTime(stamp),
    lastId: id || null,
    hasMore: found.length > limit,
  };
}
