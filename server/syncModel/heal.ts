// The network works again, and everybody synchronises until nobody has anything left to write.
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { readSeries } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { copiedParts, isCopy, SCHEDULE } from '#tasks/recurring/copiedParts.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import { checkDatabase } from './checkRecords.ts';
import type { ModelAccount, ModelDevice } from './ModelDevice.ts';
import type { Story } from './Story.ts';

/** In which all must have settled. */
const MOST_ROUNDS = 12;
/** Milliseconds before each round: a record that the server has refused waits for its next turn. */
const PAUSE = 6 * 60_000;
/** In a whole story; a healthy one needs some hundred. */
const MOST_REQUESTS = 2000;

export async function heal(story: Story): Promise<void> {
  const { network, accounts, devices, server } = story;
  network.isHealed = true;
  for (const device of devices) device.isOffline = false;
  let quietRounds = 0;
  for (let round = 0; quietRounds < 2; round++) {
    if (round === MOST_ROUNDS) throw new Error('every round still writes');
    let hasWritten = false;
    story.world.now += PAUSE;
    for (const [place, device] of devices.entries()) {
      for (const account of accounts.filter(({ userId }) => device.storages.has(userId))) {
        hasWritten = (await synchronise(story, device, account)) || hasWritten;
        if (quietRounds === 0) continue;
        const { userId } = account;
        checkDatabase(`device ${place}`, device.process!.database, userId, server.backend.records);
        checkSeries(`device ${place}`, device.process!.database);
      }
    }
    quietRounds = hasWritten ? 0 : quietRounds + 1;
  }
  if (network.requests > MOST_REQUESTS) throw new Error(`${network.requests} requests`);
}

/** Whether anything was written, on either side. */
async function synchronise(story: Story, device: ModelDevice, account: ModelAccount): Promise<boolean> {
  const { world } = story;
  world.after(0, () => device.signIn(account), device);
  await world.play();
  const before = stateOf(story, device);
  world.after(0, () => void device.sync(), device);
  await world.play();
  return before !== stateOf(story, device);
}

/** Another text after each record written. */
function stateOf({ server }: Story, { process }: ModelDevice): string {
  const { database } = process!;
  const local = database.schema
    .filter(({ embedded, modelName }) => !embedded && modelName !== 'SyncState')
    .flatMap((model) => database.objects(model).items)
    .map(({ _id, updatedAt, syncInfo }) => [_id, updatedAt, syncInfo]);
  const { changes } = server.backend.database.prepare('SELECT total_changes() AS changes').get()!;
  return JSON.stringify([local, changes]);
}

/** What nobody has touched on a day is as the series has it. `where` goes into the messages. */
function checkSeries(where: string, database: Database): void {
  for (const task of activeObjects(database, Task).filtered('generatedAt != null')) {
    const rule = database.find(RecurringTask, task.recurringTaskId!);
    if (!rule) continue;
    const fail = (fault: string): never => {
      throw new Error(`${where}: ${task._id}, a day of the series ${rule._id}, ${fault}`);
    };
    const series = readSeries(rule);
    const isCopied = copiedParts(task);
    if (series && isCopied('title') && task.title !== series.master.title) fail('has an old title');
    if (!series && isCopy(task)) fail('has outlived it');
    if (!series && isCopied(SCHEDULE) && ringsAt(task)) fail('rings, though it is gone');
  }
}
