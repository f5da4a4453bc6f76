// What the rows of a class look like, and how they are made from the app's data and from storage.
import type { Row } from './Row.ts';
import type { AnyModel, Prop } from '#platform/objectdb/schema.ts';
import { EMPTY_DICTIONARY, EMPTY_LIST, emptyValue, toStored } from './toStored.ts';

export class RowShape {
  readonly className: string;
  readonly properties: readonly (readonly [name: string, prop: Prop])[];
  /** Links to one record. */
  readonly links: readonly (readonly [name: string, prop: Prop])[];
  /** The shape of another class of the database. */
  readonly of: (className: string) => RowShape;
  /**
   * Rows are copies of this one, which has every property. Adding them one by one would make each row a hash table:
   * twice the memory, and reads up to five times slower.
   */
  readonly #blank: Readonly<Row>;
  /** Properties whose values are objects. */
  readonly #containers: readonly (readonly [name: string, prop: Prop])[];
  #hasNestedLinks: boolean | undefined;

  constructor(model: AnyModel, shapeOf: (className: string) => RowShape) {
    this.className = model.modelName;
    this.properties = Object.entries(model.props);
    this.links = this.properties.filter(([, { kind }]) => kind === 'link');
    this.of = shapeOf;
    this.#blank = Object.fromEntries(this.properties.map(([name, prop]) => [name, emptyValue(prop)]));
    this.#containers = this.properties.filter(([, { kind }]) =>
      ['list', 'dictionary', 'embedded'].includes(kind),
    );
  }

  /** Whether there are links in lists or embedded objects. */
  get hasNestedLinks(): boolean {
    this.#hasNestedLinks ??= this.#containers.some(([, { kind, target, of }]) => {
      if (of?.kind === 'link') return true;
      const part = kind === 'embedded' ? target : of?.target;
      return part !== undefined && (this.of(part).links.length > 0 || this.of(part).hasNestedLinks);
    });
    return this.#hasNestedLinks;
  }

  /** Keys that the class lacks are ignored. */
  newRow(data: Readonly<Row>): Row {
    const row = { ...this.#blank };
    for (const [name, prop] of this.properties) {
      const value = data[name];
      if (value !== undefined || !prop.optional) row[name] = toStored(this, name, prop, value);
    }
    return row;
  }

  /** A row from storage: one of an older schema gets what it lacks and keeps what is unknown now. */
  savedRow(saved: Row): Row {
    const row = this.#isComplete(saved) ? saved : this.#completed(saved);
    for (const [name, prop] of this.#containers) row[name] = this.#savedContainer(prop, row[name]);
    return row;
  }

  /** Whether an embedded row still belongs to a row. */
  owns(row: Readonly<Row>, part: Row): boolean {
    return this.#containers.some(([name, prop]) => {
      const target = prop.target ?? prop.of?.target;
      if (target === undefined || (prop.of ?? prop).kind !== 'embedded') return false;
      const parts = [row[name]].flat().filter((value) => value !== null) as Row[];
      return parts.some((own) => own === part || this.of(target).owns(own, part));
    });
  }

  #isComplete(row: Readonly<Row>): boolean {
    return this.properties.every(([name, prop]) => {
      const value = row[name];
      return value !== undefined && (value !== null || prop.optional);
    });
  }

  #completed(saved: Readonly<Row>): Row {
    const row = { ...this.#blank, ...saved };
    for (const [name, prop] of this.properties) {
      if (row[name] === null && !prop.optional) row[name] = this.#leastValue(prop);
    }
    return row;
  }

  /** What a required property gets that was added after the record was made. */
  #leastValue({ kind, target }: Prop): unknown {
    switch (kind) {
      case 'string':
        return '';
      case 'bool':
        return false;
      case 'objectId':
        return '0'.repeat(24);
      case 'embedded':
        return this.of(target!).savedRow({});
      default:
        return 0;
    }
  }

  /** Frozen like the values of new rows, and without a copy of the empty ones for every record. */
  #savedContainer({ kind, target, of }: Prop, value: unknown): unknown {
    if (value === null) return null;
    if (kind === 'embedded') return this.of(target!).savedRow(value as Row);
    if (kind === 'dictionary') {
      return Object.keys(value as Row).length === 0 ? EMPTY_DICTIONARY : Object.freeze(value);
    }
    const items = value as unknown[];
    if (items.length === 0) return EMPTY_LIST;
    return Object.freeze(
      of!.kind === 'embedded' ? items.map((item) => this.#savedContainer(of!, item)) : items,
    );
  }
}
