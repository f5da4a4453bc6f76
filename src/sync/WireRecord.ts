// A record as it travels: ids as 24 lower-case hexadecimal digits, links as the target's id, dates as ISO texts in UTC.

export type WireRecord = Record<string, unknown>;
