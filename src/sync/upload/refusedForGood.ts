// Records that the server will never take as they are. Nobody else has what they say, so whoever wrote it has to know.
import { toast } from '#core/ports.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';
import { recordsOf } from '#sync/records/SyncedRecord.ts';

/** By the server's word for it. `fault` is kept with the record as its `lastError`. */
export const REASONS = {
  tooLong: { fault: '内容太长', remedy: '缩短后会自动同步' },
  unreadable: { fault: '内容格式有误', remedy: '修改后会重新同步' },
} as const;
export type Reason = keyof typeof REASONS;

const FAULTS: readonly unknown[] = Object.values(REASONS).map(({ fault }) => fault);

/** Whether something is on this device alone, and stays so until it is changed. */
export const holdsRefused = (database: Database): boolean =>
  UPLOAD_MODEL_LIST.some((modelName) =>
    recordsOf(database, modelName).some(({ syncInfo }) => FAULTS.includes(syncInfo.lastError)),
  );

/** One message for all of a reason: a hundred would drive each other off the screen. */
export function tellRefused(refused: readonly { reason: Reason; record: WireRecord }[]): void {
  for (const [reason, group] of Map.groupBy(refused, (each) => each.reason)) {
    const { fault, remedy } = REASONS[reason];
    const names = namesOf(group.map(({ record }) => record));
    toast.info({ text1: `${fault}，无法同步`, text2: `${names}仍保存在此设备上，${remedy}` });
  }
}

function namesOf(records: readonly WireRecord[]): string {
  const name = records.map(nameOf).find((each) => each !== null);
  if (records.length === 1) return name ?? '一条内容';
  return `${name ? `${name}等` : ''}${records.length}条内容`;
}

function nameOf({ title, name, content }: WireRecord): string | null {
  const text = [title, name, content].find((each) => typeof each === 'string' && each.trim() !== '');
  if (text === undefined) return null;
  const letters = Array.from((text as string).trim().slice(0, 100));
  return `“${letters.slice(0, 12).join('')}${letters.length > 12 ? '…' : ''}”`;
}
