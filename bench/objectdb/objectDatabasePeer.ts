// Kestova's own database, asked as the app asks it.
import { activeObjects } from '#core/records/recordLayer.ts';
import { andCond, cond, filterBy, scheduleCond, visibleToUserFilter } from '#core/records/taskConditions.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Task } from '#core/schema/Task.ts';
import { User } from '#core/schema/User.ts';
import { Database, type Storage } from '#platform/objectdb/Database.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import type { Input } from '#platform/objectdb/schema.ts';
import { type Peer, sumOf } from './Peer.ts';
import { LIST_IDS, type SampleTask, USER_ID, type Week } from './sampleTasks.ts';

/**
 * Takes a function and not a storage, because every open, also the one after a close, asks for a
 * storage anew.
 */
export function objectDatabasePeer(openStorage: () => Promise<Storage>): Peer {
  let database: Database;
  let watched: Results<Task>[] = [];

  const open = async () => {
    database = await Database.open({
      schema,
      schemaVersion: REALM_SCHEMA_VERSION,
      storage: await openStorage(),
    });
  };
  // Waiting for saved() puts the save into the measured time, as in the other peers.
  const insert = async (tasks: readonly SampleTask[]) => {
    database.write(() => {
      for (const task of tasks) database.create(Task, task as unknown as Input<typeof Task>);
    });
    await database.saved();
  };
  // Selects what SELECT_WEEK selects, but through the conditions of the app. The user is looked up
  // each time, so it must be in the database.
  const weekOf = ({ firstDay, endDay, start, end }: Week): Results<Task> =>
    filterBy(
      activeObjects(database, Task),
      andCond(
        scheduleCond({ day: firstDay, time: start }, { day: endDay, time: end }),
        cond('status != 9'),
        visibleToUserFilter(database.find(User, USER_ID), LIST_IDS),
      ),
    );

  return {
    async fill(tasks) {
      await open();
      // The sample tasks bring no user, and weekOf() needs one for its lists. insert() waits for
      // saved() after both writes.
      database.write(() => database.create(User, { _id: USER_ID, name: '小明', isFormal: true }));
      await insert(tasks);
    },
    async close() {
      await database.close();
    },
    async open() {
      await open();
      return sumOf(activeObjects(database, Task));
    },
    findWeek: (week) => sumOf(weekOf(week)),
    // The mark [c] ignores case, and $0 and $1 stand for the two values that follow the query.
    search: (text) =>
      sumOf(
        activeObjects(database, Task).filtered(
          'createdBy==$0 AND (title CONTAINS[c] $1 OR detail CONTAINS[c] $1) AND recurringTaskId==null AND status!=9',
          USER_ID,
          text,
        ),
      ),
    watch(weeks) {
      watched = weeks.map(weekOf);
      // Each week is read again by its own callback when its results report a change. That is why
      // rename() has no loop over the weeks, unlike the other peers.
      for (const tasks of watched) tasks.subscribe(() => sumOf(tasks));
    },
    async rename(title) {
      // Takes the fourth task, so the first watched week must have at least four.
      const task = watched[0]!.items[3]!;
      database.write(() => (task.title = title));
      await database.saved();
    },
    insert,
  };
}
