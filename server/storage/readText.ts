// The way of long texts out of SQLite: as bytes they come several times as fast, Chinese ones above all.

const decoder = new TextDecoder();

/** Of a column that the query has cast to BLOB. */
export const readText = (bytes: Uint8Array): string => decoder.decode(bytes);
