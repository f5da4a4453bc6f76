// Records as a faulty version, or somebody who means harm, might send them, for tests: every value has the kind that its class
// asks for, and none makes sense.
import { schema } from '#core/schema/schema.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { AnyModel, Input, Prop } from '#platform/objectdb/schema.ts';

const TEXTS = ['', 'garbage', '2025-99-99', '2025-3-7', '99999-01-01', '25:99', 'null', '{"a":', '#zzz'];
const NUMBERS = [0, -1, 5, 42, 1e9, Number.MAX_SAFE_INTEGER, Number.MIN_SAFE_INTEGER];
const DATES = ['0000-01-01T00:00:00.000Z', '1883-11-18T12:00:00.000Z', '8999-12-31T23:59:59.999Z'];
/** Those that the app reads. */
const DICTIONARY_KEYS = ['type', 'data', 'time', 'title'];
/** They decide whether anybody sees the record at all. */
const KEPT = ['_id', 'createdBy', 'docStatus', 'syncInfo'];

/** Gives one of the items. */
type Pick = <Item>(items: readonly Item[]) => Item;

/** The same choices for the same seed. */
export function pickBySeed(seed: number): Pick {
  let state = seed;
  return (items) => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return items[Math.floor((state / 2 ** 32) * items.length)]!;
  };
}

/** Stores a copy with three properties that make no sense. Gives it, and what is wrong with it. */
export function addOddCopy(
  database: Database,
  model: AnyModel,
  record: LiveRecord,
  pick: Pick,
): { odd: LiveRecord; story: string } {
  const names = Object.keys(model.props);
  const own = names.map((name) => [
    name,
    model.props[name]!.kind === 'link' ? database.linkId(record, name) : Reflect.get(record, name),
  ]);
  const spoiled = [1, 2, 3].map(() => {
    const name = pick(names.filter((each) => !KEPT.includes(each)));
    return [name, oddValue(model.props[name]!, pick)];
  });
  const values = Object.fromEntries([...own, ...spoiled, ['_id', newObjectId()]]) as Input<AnyModel>;
  const story = `${model.modelName} with ${JSON.stringify(Object.fromEntries(spoiled))}`;
  return { odd: database.create(model, values), story };
}

function oddValue({ kind, optional, of, target }: Prop, pick: Pick): unknown {
  if (optional && pick([true, false, false])) return null;
  switch (kind) {
    case 'string':
      return pick(TEXTS);
    case 'int':
    case 'double':
      return pick(NUMBERS);
    case 'bool':
      return pick([true, false]);
    case 'date':
      return new Date(pick(DATES));
    case 'objectId':
    case 'link':
      return newObjectId();
    case 'list':
      return [1, 2].map(() => oddValue({ ...of!, optional: false }, pick));
    case 'dictionary':
      return Object.fromEntries(
        DICTIONARY_KEYS.map((key) => [key, pick([...TEXTS, ...NUMBERS, null, true])]),
      );
    default: {
      const { props } = schema.find(({ modelName }) => modelName === target)!;
      return Object.fromEntries(Object.entries(props).map(([name, prop]) => [name, oddValue(prop, pick)]));
    }
  }
}
