// SQLite in the browser, with its file in the browser's private file system.
import { type Peer, sumOf } from './Peer.ts';
import type { Week } from './sampleTasks.ts';
import type { Operations } from './sqliteWorker.ts';

interface FoundTask {
  _id: string;
  title: string;
  status: number | null;
}

/**
 * The worker lives as long as the peer. close() ends only the database in it, so a later open()
 * uses the same worker.
 */
export async function sqliteWasmPeer(): Promise<Peer> {
  const worker = new Worker(new URL('./sqliteWorker.ts', import.meta.url), { type: 'module' });
  // Whichever event comes first settles the promise. An operation that throws in the worker
  // arrives as an error event and rejects the call.
  const answer = () =>
    new Promise<unknown>((resolve, reject) => {
      worker.addEventListener('message', ({ data }) => resolve(data), { once: true });
      worker.addEventListener('error', reject, { once: true });
    });
  // Waits for the message that the worker sends once it has started. Left unread, it would be
  // taken for the answer to the first call.
  await answer();
  /** One call at a time, so the next message is its answer. */
  const call = <Name extends keyof Operations>(name: Name, ...args: Parameters<Operations[Name]>) => {
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a worker has no target
    worker.postMessage([name, args]);
    return answer();
  };
  const callForTasks = async <Name extends keyof Operations>(
    name: Name,
    ...args: Parameters<Operations[Name]>
  ) => (await call(name, ...args)) as FoundTask[];
  let weeks: readonly Week[] = [];
  let renamed = '';

  return {
    async fill(tasks) {
      await call('open');
      await call('insert', tasks);
    },
    async close() {
      await call('close');
    },
    async open() {
      await call('open');
      return sumOf(await callForTasks('selectAll'));
    },
    findWeek: async (week) => sumOf(await callForTasks('selectWeek', week)),
    search: async (text) => sumOf(await callForTasks('search', text)),
    async watch(watched) {
      weeks = watched;
      // rename() will use this fourth task, so the first week needs at least four.
      renamed = (await callForTasks('selectWeek', weeks[0]!))[3]!._id;
    },
    async rename(title) {
      // One message renames and reads all weeks, which saves a trip to the worker for each week.
      // The answer holds one array of tasks per week, in the order of the weeks.
      const found = (await call('renameAndSelect', renamed, title, weeks)) as FoundTask[][];
      found.forEach(sumOf);
    },
    async insert(tasks) {
      await call('insert', tasks);
    },
  };
}
