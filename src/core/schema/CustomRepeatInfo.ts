// On which days a series falls.
import { model } from '#platform/objectdb/model.ts';
import { int, list, opt, text } from '#platform/objectdb/schema.ts';

export class CustomRepeatInfo extends model('CustomRepeatInfo', {
  repeat: int,
  interval: opt(int),
  /** "DAY", "WEEK" or "MONTH". */
  customType: opt(text),
  /** 0 Sunday to 6 Saturday. */
  weekInfo: list(int),
  /** 1 to 31. */
  monthInfo: list(int),
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    CustomRepeatInfo: CustomRepeatInfo;
  }
}
