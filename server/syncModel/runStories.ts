// Runs many stories, on all processors.
import { availableParallelism } from 'node:os';
import { Worker } from 'node:worker_threads';

/** What one worker does. */
export interface Share {
  seeds: readonly number[];
  /** Stories of people whose tasks repeat, instead of those about all records. */
  isAboutSeries?: boolean;
  /** Name of a planted fault: the first story that shows it is enough. */
  fault?: string;
}

/** The messages of the stories that ended badly. */
export async function runStories(seeds: readonly number[], isAboutSeries = false): Promise<string[]> {
  const parts = availableParallelism();
  const shares = Array.from({ length: parts }, (_, part) =>
    seeds.filter((_, place) => place % parts === part),
  );
  return (await Promise.all(shares.map((share) => runShare({ seeds: share, isAboutSeries })))).flat();
}

/** How the fault shows; nothing when no story shows it. */
export const findFault = (seeds: readonly number[], fault: string): Promise<string[]> =>
  runShare({ seeds, fault });

function runShare(share: Share): Promise<string[]> {
  const failures: string[] = [];
  const worker = new Worker(new URL('./storyWorker.ts', import.meta.url), { workerData: share });
  worker.on('message', (failure: string) => failures.push(failure));
  return new Promise((resolve, reject) => {
    worker.once('error', reject);
    worker.once('exit', () => resolve(failures));
  });
}
