// One seed: a user does whatever the task engine offers for some months, now and then with a database that fails, and
// everything is checked after each step.
import { vi } from 'vitest';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isVirtualRef } from '#tasks/TaskRef.ts';
import { SCHEDULE_WRITE_FAILED, type TaskResult } from '#tasks/TaskResult.ts';
import { checkTasks } from './checkTasks.ts';
import { Life } from './Life.ts';
import { nextDeed, type Deed } from './nextDeed.ts';

const STEPS = 100;
const MOST_HOURS_BETWEEN = 40;
/** In both, the clocks change in New York and on the Chatham Islands during the months that follow. */
const BEGINNINGS = ['2025-02-20 08:30', '2025-09-10 23:30'] as const;

class Fault extends Error {}

export async function liveMonths(seed: number): Promise<void> {
  vi.setSystemTime(new Date(BEGINNINGS[seed % 2]!));
  const life = await Life.begin(seed);
  const story: string[] = [];
  try {
    for (let step = 0; step < STEPS; step++) {
      life.passHours(MOST_HOURS_BETWEEN);
      const deed = nextDeed(life);
      story.push(`${new Date().toString().slice(0, 21)} ${deed.name}`);
      story.push(`  ${doAndCompare(life, deed)}`);
      await checkTasks(life);
    }
  } catch (error) {
    throw new Error(`Seed ${seed}: ${String(error)}\n${story.slice(-30).join('\n')}`, { cause: error });
  }
}

/** A failed operation changes nothing; a refused one may at most have stored the occurrence that it was for. */
function doAndCompare(life: Life, deed: Deed): string {
  const before = copyOf(life.realm);
  life.notified = [];
  const result = doWithFaults(life, deed);
  if (result?.ok) return 'ok';
  const changed = [...copyOf(life.realm)].filter(([id, record]) => !deepEqual(record, before.get(id)));
  const mayStore = result && result !== SCHEDULE_WRITE_FAILED && deed.ref && isVirtualRef(deed.ref);
  // The task and the mark of its day.
  if (changed.length > (mayStore ? 2 : 0))
    throw new Error(`changed all the same: ${JSON.stringify(changed)}`);
  return result?.message ?? 'failed';
}

/** null when it threw. */
function doWithFaults(life: Life, { act }: Deed): TaskResult<unknown> | null {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const creation = life.happens(10) && failAtCreation(life.realm, life.below(5));
  try {
    const result = life.happens(5) ? runWrite(() => failAfter(act)) : act();
    const [warning] = warn.mock.calls;
    if (warning && result !== SCHEDULE_WRITE_FAILED) throw new Error(`warned: ${warning.join(' ')}`);
    return result;
  } catch (error) {
    if (error instanceof Fault) return null;
    throw error;
  } finally {
    if (creation) creation.mockRestore();
    warn.mockRestore();
  }
}

function failAtCreation(database: Database, left: number) {
  const create = database.create.bind(database);
  return vi.spyOn(database, 'create').mockImplementation((...details) => {
    if (left-- === 0) throw new Fault();
    return create(...details);
  });
}

function failAfter(act: () => unknown): never {
  act();
  throw new Fault();
}

const copyOf = (database: Database) =>
  new Map(
    [Task, RecurringTask, RecurringTaskDateRecord].flatMap((model) =>
      Array.from(database.objects(model), (record) => [record._id, record.toPlain()] as const),
    ),
  );
