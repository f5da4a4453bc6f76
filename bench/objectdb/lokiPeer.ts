// LokiJS, which keeps records in memory and saves them to IndexedDB, too.
import Loki from 'lokijs';
import IncrementalIndexedDBAdapter from 'lokijs/src/incremental-indexeddb-adapter.js';
import { type Peer, sumOf } from './Peer.ts';
import { LIST_IDS, type SampleTask, USER_ID, type Week } from './sampleTasks.ts';

/**
 * Times are kept as milliseconds, the form in which inWeek compares them.
 */
type LokiTask = Omit<SampleTask, 'time'> & { time: number };

const present = { status: { $ne: 9 } };

/**
 * Mirrors SELECT_WEEK: whole-day tasks are compared by their day and the others by their time.
 * Both ends work alike: for the week from 15 to 22 June, the 15th is in and the 22nd is out.
 */
const inWeek = ({ firstDay, endDay, start, end }: Week) => ({
  $and: [
    {
      $or: [
        {
          $and: [
            { dateOnly: { $gte: firstDay } },
            { dateOnly: { $lt: endDay } },
            { dateOnly: { $ne: null } },
          ],
        },
        { $and: [{ dateOnly: null }, { time: { $gte: start.getTime() } }, { time: { $lt: end.getTime() } }] },
      ],
    },
    present,
    { $or: [{ categoryId: null, createdBy: USER_ID }, { categoryId: { $in: LIST_IDS } }] },
  ],
});

export function lokiPeer(): Peer {
  let database: Loki;
  let tasks: Loki.Collection<LokiTask>;
  let watched: Loki.DynamicView<LokiTask>[] = [];

  // A new Loki object starts empty. fill() then adds the collection, while open() has to load it
  // and fetch it again, as the old one belongs to the object before.
  const make = () => {
    database = new Loki('tasks', { adapter: new IncrementalIndexedDBAdapter() });
  };
  const save = () =>
    new Promise<void>((resolve, reject) => {
      database.saveDatabase((error) => (error ? reject(error) : resolve()));
    });
  const insert = async (added: readonly SampleTask[]) => {
    // LokiJS writes fields of its own into the objects it is given, so it gets copies. The sample
    // tasks are shared with the other peers and must stay as they are.
    tasks.insert(added.map((task) => ({ ...task, time: task.time.getTime() })));
    await save();
  };

  return {
    async fill(added) {
      make();
      tasks = database.addCollection('tasks', { indices: ['dateOnly', 'recurringTaskId'], unique: ['_id'] });
      await insert(added);
    },
    close: () => new Promise((resolve) => database.close(() => resolve())),
    async open() {
      make();
      await new Promise<void>((resolve) => database.loadDatabase({}, () => resolve()));
      tasks = database.getCollection('tasks');
      return sumOf(tasks.find({}));
    },
    findWeek: (week) => sumOf(tasks.find(inWeek(week))),
    search(text) {
      // The text is used as a pattern, so it must hold no special characters. The flag ignores
      // case, as LIKE does in the SQL peers.
      const pattern = new RegExp(text, 'i');
      const hit = [{ title: { $regex: pattern } }, { detail: { $regex: pattern } }];
      return sumOf(tasks.find({ createdBy: USER_ID, recurringTaskId: null, ...present, $or: hit }));
    },
    watch(weeks) {
      // Dynamic views follow the collection, so a rename needs no new query. Reading data() once
      // here builds their results before anything is timed.
      watched = weeks.map((week, index) => tasks.addDynamicView(`week ${index}`).applyFind(inWeek(week)));
      for (const view of watched) view.data();
    },
    async rename(title) {
      const task = watched[0]!.data()[3]!;
      task.title = title;
      // Changing the title alone goes unnoticed. update() is what brings views and indices up to
      // date and marks the record for the next save.
      tasks.update(task);
      for (const view of watched) sumOf(view.data());
      await save();
    },
    insert,
  };
}
