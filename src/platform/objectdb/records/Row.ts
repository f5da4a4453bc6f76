/**
 * The values of one record as they are kept and saved: dates as milliseconds, ids and links as text, lists and
 * dictionaries frozen, embedded objects as rows of their own.
 */
export type Row = Record<string, unknown>;
