// Reads a property path of a query, such as "task.tag._id" or "syncInfo.status", from a record.
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import type { Row } from '#platform/objectdb/records/RowShape.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';

export type ValueReader = (record: StoredRecord) => unknown;

/**
 * `linked` collects the classes whose records are looked up. A link itself reads as the id that it holds; with
 * `isNullTest` as null while its target is missing.
 */
export function readPath(
  records: ClassRecords,
  path: readonly string[],
  isNullTest: boolean,
  linked: Set<ClassRecords>,
): ValueReader {
  const [name = '', ...rest] = path;
  const prop = Object.hasOwn(records.model.props, name) ? records.model.props[name] : undefined;
  const refuse = (): never => {
    throw new SyntaxError(`query: ${records.name} has no ${path.join('.')}`);
  };
  if (!prop) return refuse();
  if (prop.kind === 'link' && (rest.length > 0 || isNullTest)) {
    const targets = records.store.classRecords(prop.target!);
    linked.add(targets);
    const read = readPath(targets, rest.length > 0 ? rest : ['_id'], isNullTest, linked);
    return (record) => {
      const target = targets.byId.get(record.$get(name) as string);
      return target ? read(target) : null;
    };
  }
  if (rest.length === 0) return (record) => record.$get(name);
  if (rest.length > 1) return refuse();
  if (rest[0] === '@count') return readCount(records, name, linked);
  if (prop.kind === 'dictionary') return readEntry(name, rest[0]!);
  return refuse();
}

function readCount(records: ClassRecords, name: string, linked: Set<ClassRecords>): ValueReader {
  const { kind, of } = records.model.props[name]!;
  if (kind === 'dictionary') return (record) => Object.keys(record.$get(name) as Row).length;
  if (kind !== 'list') throw new SyntaxError(`query: ${records.name}.${name} cannot be counted`);
  if (of!.kind !== 'link') return (record) => (record.$get(name) as readonly unknown[]).length;
  const targets = records.store.classRecords(of!.target!);
  linked.add(targets);
  return (record) => (record.$get(name) as readonly string[]).filter((id) => targets.byId.has(id)).length;
}

function readEntry(name: string, key: string): ValueReader {
  return (record) => {
    const entry = (record.$get(name) as Readonly<Row>)[key];
    return entry instanceof Date ? entry.getTime() : (entry ?? null);
  };
}
