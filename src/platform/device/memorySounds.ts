// Records the sounds instead of playing them.
import type { Sounds } from './Sounds.ts';

export interface MemorySounds extends Sounds {
  /** File names in the order of playing. */
  readonly played: string[];
  /** Files that can't be loaded. */
  readonly missing: Set<string>;
}

export function memorySounds(): MemorySounds {
  const played: string[] = [];
  const missing = new Set<string>();
  return {
    played,
    missing,
    async load(fileName) {
      if (missing.has(fileName)) throw new Error(`The sound "${fileName}" is missing.`);
      let isReleased = false;
      return {
        duration: 0.8,
        channelCount: 1,
        play() {
          if (!isReleased) played.push(fileName);
        },
        release() {
          isReleased = true;
        },
      };
    },
  };
}
