// A record that the server makes, whole: every property of its class is there, empty unless given.
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import type { WireRecord } from './RecordStore.ts';

interface RecordClass {
  props: Record<string, { kind: string }>;
}

export function emptyValue(kind: string): unknown {
  if (kind === 'list') return [];
  return kind === 'dictionary' ? {} : null;
}

/** Made and last changed at that time, and not deleted. */
export function newStamps(now: number) {
  const time = new Date(now).toISOString();
  return { createdAt: time, updatedAt: time, docStatus: DOC_STATUS.NORMAL };
}

export function newRecord({ props }: RecordClass, given: WireRecord): WireRecord {
  // Each device keeps its own account of what it has sent.
  const { syncInfo: _, ...sent } = props;
  const empty = Object.entries(sent).map(([name, { kind }]) => [name, emptyValue(kind)]);
  return { ...Object.fromEntries(empty), ...given };
}
