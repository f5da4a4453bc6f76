// Times the same work with every peer, in turns, so that whatever slows the machine slows them all.
import { median } from '../Figure.ts';
import type { Peer } from './Peer.ts';
import { sampleTasks, sampleWeek } from './sampleTasks.ts';

const TASKS = 10_000;
const WATCHED_WEEKS = 20;
/**
 * These rounds do the work as well, but their times are thrown away.
 */
const WARM_UP_ROUNDS = 3;

/** Median milliseconds by peer. */
export type Timing = Readonly<Record<string, number>>;
export type Timings = Readonly<Record<'open' | 'week' | 'search' | 'rename' | 'insert', Timing>>;

/**
 * The order matters: open, week and search leave the tasks as they are, while rename and insert
 * change them and so come last.
 */
export async function measurePeers(peers: Readonly<Record<string, Peer>>): Promise<Timings> {
  const time = async (
    rounds: number,
    work: (peer: Peer, round: number) => unknown,
    prepare?: (peer: Peer) => unknown,
  ) => {
    const times = new Map(Object.keys(peers).map((name) => [name, [] as number[]]));
    for (let round = 0; round < WARM_UP_ROUNDS + rounds; round++) {
      for (const [name, peer] of Object.entries(peers)) {
        // Runs before the clock starts, so closing does not count towards the time of opening.
        await prepare?.(peer);
        const start = performance.now();
        await work(peer, round);
        if (round >= WARM_UP_ROUNDS) times.get(name)!.push(performance.now() - start);
      }
    }
    return Object.fromEntries([...times].map(([name, measured]) => [name, median(measured)]));
  };

  const tasks = sampleTasks(TASKS);
  for (const peer of Object.values(peers)) await peer.fill(tasks);
  await expectSameAnswers(peers);
  const open = await time(
    7,
    (peer) => peer.open(),
    (peer) => peer.close(),
  );
  // With the warm-up there are 104 rounds, so the weeks begin from 150 days before the middle to
  // 159 after it, and none is asked for twice.
  const week = await time(101, (peer, round) => peer.findWeek(sampleWeek(round * 3 - 150)));
  const search = await time(101, (peer, round) => peer.search(`trip ${100 + round}`));
  const weeks = Array.from({ length: WATCHED_WEEKS }, (_, index) => sampleWeek(index));
  // Has to follow the rounds of open, which replace the databases that the watched results would
  // belong to.
  for (const peer of Object.values(peers)) await peer.watch(weeks);
  const rename = await time(31, (peer, round) => peer.rename(`renamed ${round}`));
  // Each round continues the numbering: the first makes tasks 10000 to 10999, the next starts at
  // 11000. A repeated index would repeat an _id, which is unique.
  const insert = await time(7, (peer, round) => peer.insert(sampleTasks(1000, TASKS + round * 1000)));
  return { open, week, search, rename, insert };
}

/**
 * Speeds can be compared only if all peers find the same. BOB in capitals also shows that each
 * search ignores case, since the titles say Bob.
 */
async function expectSameAnswers(peers: Readonly<Record<string, Peer>>): Promise<void> {
  const answers = new Set<string>();
  for (const peer of Object.values(peers)) {
    answers.add(`${await peer.findWeek(sampleWeek(5))} ${await peer.search('BOB')}`);
  }
  if (answers.size !== 1) throw new Error(`the peers disagree: ${[...answers].join(', ')}`);
}
