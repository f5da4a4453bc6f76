// Runs its share of the stories and tells of those that end badly.
import { parentPort, workerData } from 'node:worker_threads';
import { plantedFaults } from './plantedFaults.ts';
import { runSeed } from './runSeed.ts';
import { runSeriesSeed } from './runSeriesSeed.ts';
import type { Share } from './runStories.ts';

const { seeds, isAboutSeries, fault } = workerData as Share;

for (const seed of seeds) {
  try {
    await (isAboutSeries ? runSeriesSeed(seed) : runSeed(seed, fault ? plantedFaults[fault] : {}));
  } catch (error) {
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a worker of Node.js, not a window
    parentPort!.postMessage((error as Error).message);
    if (fault) break;
  }
}
