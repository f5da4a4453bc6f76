import type { Row } from './RowShape.ts';
import { EMPTY_DICTIONARY, EMPTY_LIST } from './toStored.ts';

/** Without the empty values, which are half of them. */
export function toSavedRow(row: Readonly<Row>): Row {
  const saved: Row = {};
  for (const [name, value] of Object.entries(row)) {
    if (value !== null && value !== EMPTY_LIST && value !== EMPTY_DICTIONARY) saved[name] = value;
  }
  return saved;
}
