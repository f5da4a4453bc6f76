// Checks a record that a device has sent against its class. One bad record would end the download of everybody who gets it.
import { isItemList } from '#core/schema/recordParts.ts';
import { LARGEST_UPLOAD, schema } from '#core/schema/schema.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import type { Prop, Props } from '#platform/objectdb/schema.ts';
import { emptyValue } from '../storage/newRecord.ts';

export type Properties = Record<string, unknown>;

const refuse = (expected: string): never => {
  throw new TypeError(`not ${expected}`);
};

export const findClass = (modelName: string) => schema.find((model) => model.modelName === modelName);

const ISO_LENGTH = '2025-03-07T00:00:00.000Z'.length;
const DAY_LENGTH = '2025-03-07'.length;
/** Devices count on from the dates that they get, and texts of years after 9999 are longer and compare wrongly. */
const TOO_LATE = '9001';
/** `dateOnly`, `endDateOnly`, `startDateString` and their like. */
const DAY_TEXT = /date(?:Only|String)$/i;

const toText = (value: unknown): string => (typeof value === 'string' ? value : refuse('a text'));

const toIsoText = (value: unknown): string => {
  const time = Date.parse(toText(value));
  const text = Number.isNaN(time) ? '' : new Date(time).toISOString();
  return text.length === ISO_LENGTH && text < TOO_LATE ? text : refuse('a date');
};

/** "YYYY-MM-DD". An empty text counts as none. */
const isDayText = (text: string): boolean => text === '' || toIsoText(text).slice(0, DAY_LENGTH) === text;

const isPlainObject = (value: unknown): value is Properties =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Dictionaries hold plain values only. */
const toDictionary = (value: unknown): Properties =>
  isPlainObject(value) && Object.values(value).every((entry) => typeof entry !== 'object' || entry === null)
    ? value
    : refuse('a dictionary');

function readValue(prop: Prop, value: unknown): unknown {
  if (value === null) return prop.optional ? emptyValue(prop.kind) : refuse('anything');
  switch (prop.kind) {
    case 'string':
      return toText(value);
    case 'bool':
      return typeof value === 'boolean' ? value : refuse('true or false');
    case 'int':
      return Number.isSafeInteger(value) ? value : refuse('a whole number');
    case 'double':
      return Number.isFinite(value) ? value : refuse('a number');
    case 'date':
      return toIsoText(value);
    case 'objectId':
    case 'link':
      return toObjectId(toText(value));
    case 'embedded':
      return readEmbedded(findClass(prop.target!)!.props, value);
    case 'list':
      return Array.isArray(value) ? value.map((item) => readValue(prop.of!, item)) : refuse('a list');
    default:
      return toDictionary(value);
  }
}

const readEmbedded = (props: Props, value: unknown): Properties =>
  isPlainObject(value)
    ? Object.fromEntries(
        Object.entries(props).map(([name, prop]) => [name, readValue(prop, value[name] ?? null)]),
      )
    : refuse('an object');

/** Of pictures, of checks and of change times: each is merged by itself, and all others wait meanwhile. */
const MOST_PARTS = 10_000;
/** Of all addresses in a list of pictures, whose ids are calculated letter by letter. */
const MOST_LETTERS = 200_000;

const lettersOf = (items: readonly unknown[]): number =>
  items.reduce<number>((sum, item) => sum + (typeof item === 'string' ? item.length : 0), 0);

/** What versions bring together must not grow without end. */
export const isMergeable = (record: Properties): boolean =>
  // With more, no device could send it again.
  lettersOf(Object.values(record)) <= LARGEST_UPLOAD &&
  Object.entries(record).every(([name, value]) => {
    if (isItemList(name) && Array.isArray(value))
      return value.length <= MOST_PARTS && lettersOf(value) <= MOST_LETTERS;
    return name !== 'changeTimes' || !isPlainObject(value) || Object.keys(value).length <= MOST_PARTS;
  });

/** Why a record will never be taken as it is, as far as whoever wrote it can do something about it. */
export type Refusal = 'tooLong' | 'unreadable';

export function readRecord(modelName: string, sent: unknown): Properties | Refusal {
  if (!isPlainObject(sent)) return 'unreadable';
  if (!isMergeable(sent)) return 'tooLong';
  try {
    return readProperties(modelName, sent);
  } catch {
    return 'unreadable';
  }
}

/** Those that came, in the order of the class. Throws when one doesn't fit. */
function readProperties(modelName: string, sent: Properties): Properties {
  const { props } = findClass(modelName)!;
  const record: Properties = {};
  for (const [name, prop] of Object.entries(props)) {
    // A version that doesn't know a property yet must not clear it for the others.
    if (sent[name] === undefined || name === 'syncInfo') continue;
    const value = readValue(prop, sent[name]);
    if (DAY_TEXT.test(name) && typeof value === 'string' && !isDayText(value)) refuse('a day');
    record[name] = value;
  }
  if (!record._id) refuse('a record with an id');
  if (!Object.values(record.changeTimes ?? {}).every(Number.isSafeInteger)) refuse('times of changes');
  if (!Object.values(record.madeFrom ?? {}).every((words) => words === null || typeof words === 'string'))
    refuse('words');
  // The one date within a dictionary: devices calculate with it.
  const { reminderDate } = (record.reminderConfig ?? {}) as { reminderDate?: unknown };
  if (modelName === 'TaskV1' && reminderDate) toIsoText(reminderDate);
  return record;
}
