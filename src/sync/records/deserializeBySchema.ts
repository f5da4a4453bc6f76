// From a received record to the values that the database stores. Reads and writes nothing.
import { knownDay } from '#core/dates/day.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import type { AnyModel, Prop } from '#platform/objectdb/schema.ts';
import type { WireRecord } from './serializeBySchema.ts';

/** The device keeps its own values of these. */
const isRead = (modelName: string, property: string): boolean =>
  property !== 'syncInfo' &&
  (modelName !== 'TaskCategory' || (property !== 'items' && property !== 'subCategory'));

/** `dateOnly`, `endDateOnly` and their like. Days are found by them: a text that names none gives way to the date beside it. */
const DAY_TEXT = /dateOnly$/i;

/** Holds only what the record carries: a missing property stays as it is stored, null clears it. */
export function deserializeBySchema(record: WireRecord, model: AnyModel): WireRecord {
  const values: WireRecord = {};
  for (const [name, property] of Object.entries(model.props)) {
    if (!isRead(model.modelName, name) || record[name] === undefined) continue;
    try {
      const value = fromWire(property, record[name]);
      const isTaskReminder = model.modelName === 'TaskV1' && name === 'reminderConfig';
      if (isTaskReminder) values[name] = withReminderDate(value);
      else values[name] = DAY_TEXT.test(name) ? knownDay(value as string | null) : value;
    } catch (error) {
      SyncLogger.error(`字段 ${name} 反序列化失败:`, error);
      throw deserializeError(model.modelName, name, error);
    }
  }
  return values;
}

function fromWire({ kind }: Prop, value: unknown): unknown {
  if (value === null) return null;
  switch (kind) {
    case 'objectId':
    case 'link':
      return value === '' ? null : toObjectId(toText(value));
    case 'date':
      return value === '' ? null : toValidDate(value);
    case 'bool':
      return Boolean(value);
    case 'int':
    case 'double':
      return toNumber(value);
    case 'string':
      return toText(value);
    default:
      return value;
  }
}

const toText = (value: unknown): string => (typeof value === 'string' ? value : JSON.stringify(value));

function toNumber(value: unknown): number {
  const number = Number(value);
  if (Number.isNaN(number)) throw new TypeError('not a number');
  return number;
}

function toValidDate(value: unknown): Date {
  const date = new Date(toText(value));
  if (Number.isNaN(date.getTime())) throw new TypeError('not a date');
  return date;
}

/** The one dictionary with a date in it that the app calculates with. */
function withReminderDate(value: unknown): unknown {
  const config = value as { reminderDate?: unknown } | null;
  return config?.reminderDate ? { ...config, reminderDate: toValidDate(config.reminderDate) } : config;
}

function deserializeError(modelName: string, field: string, cause: unknown): Error {
  const reason = cause instanceof Error ? cause.message : String(cause);
  const error = new Error(`Model: ${modelName} - Error deserializing field ${field}: ${reason}`, { cause });
  error.name = 'deserializeError';
  return error;
}
