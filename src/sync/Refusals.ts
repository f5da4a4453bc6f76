// The records of one class that the server did not take.
import * as v from 'valibot';

/** "failed": try again later. "lostAccess": the user may no longer write the record. */
type Refusal = 'failed' | 'lostAccess';

export const failedItems = v.nullish(
  v.array(v.object({ id: v.nullish(v.string()), lostAccess: v.nullish(v.boolean()) })),
);
type FailedItems = v.InferOutput<typeof failedItems>;

export class Refusals {
  readonly #byId: ReadonlyMap<string, Refusal>;
  /** An item without an id may mean any record: none may count as taken. */
  readonly #isAnyUnnamed: boolean;

  constructor(items: FailedItems) {
    const all = items ?? [];
    this.#isAnyUnnamed = all.some(({ id }) => !id);
    this.#byId = new Map(all.map(({ id, lostAccess }) => [id ?? '', lostAccess ? 'lostAccess' : 'failed']));
  }

  of(id: string): Refusal | null {
    return this.#byId.get(id) ?? (this.#isAnyUnnamed ? 'failed' : null);
  }
}
