// A record that the server makes, whole: every property of its class is there, empty unless given.
import type { WireRecord } from './RecordStore.ts';

interface RecordClass {
  props: Record<string, { kind: string }>;
}

export function emptyValue(kind: string): unknown {
  if (kind === 'list') return [];
  return kind === 'dictionary' ? {} : null;
}

export function newRecord({ props }: RecordClass, given: WireRecord): WireRecord {
  // Each device keeps its own account of what it has sent.
  const { syncInfo: _, ...sent } = props;
  const empty = Object.entries(sent).map(([name, { kind }]) => [name, emptyValue(kind)]);
  return { ...Object.fromEntries(empty), ...given };
}
