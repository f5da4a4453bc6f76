// What the rows of a class look like, and how they are made from the app's data.
import type { AnyModel, Prop } from '#platform/objectdb/schema.ts';
import { emptyValue, toStored } from './toStored.ts';

/**
 * The values of one record as they are kept and saved: dates as milliseconds, ids and links as text, lists and
 * dictionaries frozen, embedded objects as rows of their own.
 */
export type Row = Record<string, unknown>;

type Properties = readonly (readonly [name: string, prop: Prop])[];

export class RowShape {
  readonly className: string;
  readonly properties: Properties;
  /** Without the key: a record that lacks it is damaged. */
  readonly required: Properties;
  /** Links to one record. */
  readonly links: Properties;
  /** The shape of another class of the database. */
  readonly of: (className: string) => RowShape;
  /**
   * Rows are copies of this one, which has every property. Adding them one by one would make each row a hash table:
   * twice the memory, and reads up to five times slower.
   */
  readonly blank: Readonly<Row>;
  /** Properties whose values are objects. */
  readonly containers: Properties;
  #hasNestedLinks: boolean | undefined;

  constructor(model: AnyModel, shapeOf: (className: string) => RowShape) {
    this.className = model.modelName;
    this.properties = Object.entries(model.props);
    this.required = this.properties.filter(([name, { optional }]) => !optional && name !== '_id');
    this.links = this.properties.filter(([, { kind }]) => kind === 'link');
    this.of = shapeOf;
    this.blank = Object.fromEntries(this.properties.map(([name, prop]) => [name, emptyValue(prop)]));
    this.containers = this.properties.filter(([, { kind }]) =>
      ['list', 'dictionary', 'embedded'].includes(kind),
    );
  }

  /** Whether there are links in lists or embedded objects. */
  get hasNestedLinks(): boolean {
    this.#hasNestedLinks ??= this.containers.some(([, { kind, target, of }]) => {
      if (of?.kind === 'link') return true;
      const part = kind === 'embedded' ? target : of?.target;
      return part !== undefined && (this.of(part).links.length > 0 || this.of(part).hasNestedLinks);
    });
    return this.#hasNestedLinks;
  }

  /** Keys that the class lacks are ignored. */
  newRow(data: Readonly<Row>): Row {
    const row = { ...this.blank };
    for (const [name, prop] of this.properties) {
      const value = data[name];
      if (value !== undefined || !prop.optional) row[name] = toStored(this, name, prop, value);
    }
    return row;
  }

  /** Whether an embedded row still belongs to a row. */
  owns(row: Readonly<Row>, part: Row): boolean {
    return this.containers.some(([name, prop]) => {
      const target = prop.target ?? prop.of?.target;
      if (target === undefined || (prop.of ?? prop).kind !== 'embedded') return false;
      const parts = [row[name]].flat().filter((value) => value !== null) as Row[];
      return parts.some((own) => own === part || this.of(target).owns(own, part));
    });
  }
}
