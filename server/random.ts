// Chance, as the server is given it, and texts made of it that nobody can guess.

/** Gives so many bytes. */
export type Random = (bytes: number) => Uint8Array;

/** Fits into an address. */
export const randomText = (random: Random, bytes: number): string =>
  Buffer.from(random(bytes)).toString('base64url');
