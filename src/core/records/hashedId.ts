// Ids that every device works out alike, so that two devices which unfold the same series make the same records.
import type { Database } from '#platform/objectdb/Database.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import type { AnyModel, ObjectId } from '#platform/objectdb/schema.ts';

// FNV-1a with 128 bits, folded to the 96 bits of an object id.
const OFFSET_BASIS = 0x6c62272e07bb014262b821756295c58dn;
const PRIME = 0x1000000000000000000013bn;
const ID_BITS = 96;

export function hashedId(text: string): ObjectId {
  let hash = OFFSET_BASIS;
  for (const byte of new TextEncoder().encode(text)) {
    hash = BigInt.asUintN(128, (hash ^ BigInt(byte)) * PRIME);
  }
  const folded = BigInt.asUintN(ID_BITS, hash) ^ (hash >> BigInt(ID_BITS));
  return toObjectId(folded.toString(16).padStart(ID_BITS / 4, '0'));
}

/**
 * What an account wrote on a record that is out of its reach by now stands on a copy with this id, whether the server or one of
 * its devices makes it: together they make one.
 */
export const idOfOwn = (id: string, account: string): ObjectId => hashedId(`${id} ${account}`);

const nthId = (modelName: string, ruleId: string, day: string, n: number): ObjectId =>
  hashedId(`${modelName} ${day} ${n} ${ruleId}`);

/**
 * The id of what a series generates for a day, or an account for a week. One that was used before is passed over: what it named may be deleted for
 * good, or may have left the series.
 */
export function generatedId(database: Database, model: AnyModel, ruleId: string, day: string): ObjectId {
  for (let n = 0; ; n++) {
    const id = nthId(model.modelName, ruleId, day, n);
    if (!database.find(model, id)) return id;
  }
}

/** More than any day passes over. */
const MOST_PASSED_OVER = 10;

/** Whether the series generates the id for that day, as can be told without the device's records. */
export function isGeneratedId(id: string, modelName: string, ruleId: string, day: string): boolean {
  for (let n = 0; n <= MOST_PASSED_OVER; n++) if (nthId(modelName, ruleId, day, n) === id) return true;
  return false;
}
