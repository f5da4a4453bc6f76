// Random numbers that nobody can foretell.

export interface SecureRandom {
  getBytes(count: number): Uint8Array<ArrayBuffer>;
}

/** Browsers and Node.js offer the same source, so tests use it too. */
export const secureRandom: SecureRandom = {
  getBytes: (count) => crypto.getRandomValues(new Uint8Array(count)),
};
