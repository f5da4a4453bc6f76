// Sounds that nobody hears.
import type { Sounds } from './Sounds.ts';

export const memorySounds = (): Sounds => ({
  load: async () => ({ duration: 0.8, channelCount: 1, play() {}, release() {} }),
});
