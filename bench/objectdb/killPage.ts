// The page whose browser is killed, whose disk is full, and which is opened in two windows.
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Task } from '#core/schema/Task.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';
import { databasePaths, indexedDbStorage, removeDatabase } from '#platform/objectdb/indexedDbStorage.ts';
import { sampleTasks } from './sampleTasks.ts';

const PATH = '/app/db/0123456789abcdef01234567/qbtl.realm';
const TASKS = 2000;

let database: Database;
let isTakenOver = false;
let losses = 0;

databaseNotices.fill({
  saveFailed: console.error,
  saveRecovered() {},
  partlyLost() {
    losses++;
  },
  storageMayBeCleared() {},
  takenOver() {
    isTakenOver = true;
  },
});

const page = {
  async open(takeOver = false): Promise<void> {
    const storage = await indexedDbStorage(PATH, { takeOver });
    database = await Database.open({ path: PATH, schema, schemaVersion: REALM_SCHEMA_VERSION, storage });
  },

  async fill(): Promise<void> {
    database.write(() => {
      for (const task of sampleTasks(TASKS)) {
        database.create(Task, { ...task, level: 0, createdBy: null });
      }
    });
    await database.saved();
  },

  /** So much text that the browser puts it into several files of their own. */
  async lengthen(): Promise<void> {
    database.write(() => {
      for (const task of database.objects(Task).items) {
        task.detail = Array.from({ length: 30 }, () => crypto.randomUUID()).join();
      }
    });
    await database.saved();
  },

  countLong: () => database.objects(Task).items.filter(({ detail }) => detail).length,

  /** Each commit raises the level of every hundredth task, so that half a commit shows. */
  raiseLevels(): number {
    const tasks = database.objects(Task).items.filter((_, index) => index % 100 === 0);
    database.write(() => {
      for (const task of tasks) task.level++;
    });
    return tasks[0]!.level;
  },

  /** Tells each level once it is saved. */
  async raiseForever(): Promise<void> {
    for (;;) {
      const level = page.raiseLevels();
      await database.saved();
      console.log(`saved ${level}`);
    }
  },

  levels: () =>
    [...new Set(database.objects(Task).items.map(({ level }) => level))].toSorted((a, b) => a - b),
  count: () => database.objects(Task).length,
  saved: () => database.saved(),
  close: () => database.close(),
  isClosed: () => database.isClosed,
  isTakenOver: () => isTakenOver,
  losses: () => losses,
  remove: () => removeDatabase(PATH),
  paths: databasePaths,
};

declare global {
  var databasePage: typeof page;
}
globalThis.databasePage = page;
