// Object ids: 12 bytes as 24 lower-case hexadecimal digits.
import type { ObjectId } from './schema.ts';

const OBJECT_ID = /^[0-9a-f]{24}$/;
const RANDOM_BYTES = 5;
const COUNTER_VALUES = 0x1_00_00_00;

let counter = crypto.getRandomValues(new Uint32Array(1))[0]! % COUNTER_VALUES;

/**
 * Four bytes of seconds, five random bytes, three bytes of a counter: ids of one device
 * sort roughly by the time they were made, and devices never meet in the same id.
 */
export function newObjectId(): ObjectId {
  const seconds = Math.floor(Date.now() / 1000);
  const random = crypto.getRandomValues(new Uint8Array(RANDOM_BYTES));
  counter = (counter + 1) % COUNTER_VALUES;
  return [hex(seconds, 4), ...Array.from(random, (byte) => hex(byte, 1)), hex(counter, 3)].join(
    '',
  ) as ObjectId;
}

export function isObjectId(value: unknown): value is ObjectId {
  return typeof value === 'string' && OBJECT_ID.test(value);
}

/** Takes an id from outside, in either case; anything but 24 hexadecimal digits throws. */
export function toObjectId(value: string): ObjectId {
  const id = value.toLowerCase();
  if (!isObjectId(id)) {
    throw new TypeError('an object id has 24 hexadecimal digits');
  }
  return id;
}

function hex(value: number, bytes: number): string {
  return value.toString(16).padStart(bytes * 2, '0');
}
