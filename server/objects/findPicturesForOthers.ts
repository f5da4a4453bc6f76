// Pictures of an account that is about to go which others still need: they stand in tasks of shared lists, or in what somebody has taken
// out of one.
import type { DatabaseSync } from 'node:sqlite';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { readText } from '../storage/readText.ts';

/** Tasks that are looked through at a time. */
const STRETCH = 500;

interface Row {
  id: string;
  /** null: the task has none of the pictures, or goes with the account. */
  json: Uint8Array | null;
}

interface PicturedTask {
  attachment: readonly string[];
  docStatus: number | null;
}

/** Gives their keys. A picture's name doesn't tell which tasks have it by now, so everybody's are looked through. */
export function* findPicturesForOthers(database: DatabaseSync, account: string): Generator<void, string[]> {
  const folder = `task/${account}/`;
  const read = database.prepare(
    `SELECT id, iif(instr(json, ?2) AND (owner <> ?3 OR list IS NOT NULL), CAST(json AS BLOB), NULL) AS json
     FROM records WHERE model = 'TaskV1' AND id > ?1 ORDER BY id LIMIT ${STRETCH}`,
  );
  const addresses: string[] = [];
  let rows: Row[];
  let last = '';
  do {
    rows = read.all(last, folder, account) as unknown as Row[];
    for (const { id, json } of rows) {
      last = id;
      const task = json && (JSON.parse(readText(json)) as PicturedTask);
      if (task && !isDeleted(task.docStatus)) addresses.push(...task.attachment);
    }
    yield;
  } while (rows.length === STRETCH);
  return addresses.map((address) => folder + address.split(folder)[1]);
}
