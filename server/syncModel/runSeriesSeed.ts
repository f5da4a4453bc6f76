// One simulated story: two devices of an account, often stale, let tasks repeat, change how, tick and write. In the end there is one
// series of each task, and all that somebody made.
import { endOfDay, formatDateToYMD, moveDays, toDate } from '#core/dates/day.ts';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { device as present } from '#platform/device/device.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import type { DayList, ShownTask } from '#tasks/observers/DayLists.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { isCopy } from '#tasks/recurring/copiedParts.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import { ringSeriesAhead } from '#tasks/reminders/seriesAhead.ts';
import { isOpen, TaskStatus } from '#tasks/taskStatus.ts';
import { createServer } from '../createServer.ts';
import { Chance } from './Chance.ts';
import { FaultyNetwork } from './FaultyNetwork.ts';
import { ModelDevice } from './ModelDevice.ts';
import { actOn, Household } from './seriesDeeds.ts';
import { VirtualWorld } from './VirtualWorld.ts';

const STEPS = 60;
const HOUR = 3_600_000;

/** Throws, with the seed in the message, when the story ends badly. */
export async function runSeriesSeed(seed: number): Promise<void> {
  const world = new VirtualWorld();
  const restoreDate = world.setDate();
  const { level } = Logger;
  Logger.level = LogLevel.NONE;
  const chance = new Chance(seed);
  const server = createServer({
    dataFolder: ':memory:',
    clock: () => world.now,
    random: (count) => chance.bytes(count),
    hasRateLimits: false,
  });
  const story: string[] = [];
  try {
    const userId = server.backend.accounts.create() as ObjectId;
    const expiresAt = Number.MAX_SAFE_INTEGER;
    const token = server.backend.tokens.issue({ account: userId, expiresAt, viewing: false });
    const network = new FaultyNetwork({ world, chance, server, onExchange: () => {} });
    const create = () => new ModelDevice({ world, chance, network, onOpen: () => {}, spoil: (run) => run });
    const devices = [create(), create()];
    const household = new Household(chance);
    /** "<title> <day>" of each task that was there on its day, or when a device first heard of its series. */
    const lived = new Set<string>();
    const known = new Map(devices.map((device) => [device, new Set<string>()]));
    const remember = (device: ModelDevice) => {
      const series = known.get(device)!;
      const isNew = ({ recurringTaskId }: ShownTask) => !series.has(recurringTaskId ?? '');
      for (const { day, tasks } of rowsOn(-20, 0))
        for (const task of tasks) if (day === today() || isNew(task)) lived.add(`${task.title} ${day}`);
      for (const { _id } of activeObjects(currentOwner().realm, RecurringTask)) series.add(_id);
    };
    const on = async (device: ModelDevice, act: () => unknown) => {
      world.after(1, () => device.process && act(), device);
      await world.play();
    };
    const onAll = async (act: (device: ModelDevice) => unknown) => {
      for (const device of devices) await on(device, () => act(device));
    };

    for (const device of devices) {
      world.after(1, () => device.signIn({ userId, token }), device);
      await world.play();
    }
    await onAll((device) => void device.sync());
    for (let step = 0; step < STEPS; step++) {
      const isLate = endOfDay(new Date(world.now)).getTime() - world.now < 2 * HOUR;
      if (isLate || chance.happens(0.2)) {
        await onAll(remember);
        world.now = endOfDay(new Date(world.now)).getTime() + 8 * HOUR;
        await onAll(({ process }) => void ringSeriesAhead(process!.database, userId));
      } else world.now += chance.below(HOUR);
      const device = chance.pick(devices);
      if (chance.happens(0.1)) device.isOffline = chance.happens(0.5);
      if (chance.happens(0.2)) await on(device, () => void device.sync());
      await on(device, () => {
        const deed = actOn(
          household,
          rowsOn(-3, 6).flatMap(({ tasks }) => tasks),
        );
        story.push(`${new Date().toString().slice(4, 24)} ${devices.indexOf(device)} ${deed}`);
      });
    }

    network.isHealed = true;
    for (const device of devices) device.isOffline = false;
    for (let round = 0; round < 5; round++) {
      world.now += HOUR / 6;
      await onAll((device) => void device.sync());
    }
    const ends = new Set<string>();
    await onAll(async () => {
      checkMade(household);
      checkRows(lived);
      await checkRings();
      ends.add(
        JSON.stringify(
          rowsOn(-20, 20).map(({ tasks }) =>
            tasks.map(({ title, status, detail }) => [title, status, detail]),
          ),
        ),
      );
    });
    if (ends.size > 1) throw new Error('the devices differ');
  } catch (error) {
    const message = error instanceof Error ? error.message : JSON.stringify(error);
    throw new Error([`Series ${seed}: ${message}`, ...story].join('\n'), { cause: error });
  } finally {
    server.close();
    Logger.level = level;
    restoreDate();
  }
}

function rowsOn(first: number, last: number): readonly DayList[] {
  const days = Array.from({ length: last - first + 1 }, (_, place) =>
    formatDateToYMD(moveDays(new Date(), first + place)),
  );
  return shownDays(days, { task_result: activeObjects(currentOwner().realm, Task) });
}

/** What somebody made is there, unless somebody deleted the task later. */
function checkMade({ made, deletions }: Household): void {
  const { realm } = currentOwner();
  const written = new Set(
    activeObjects(realm, Task).items.flatMap(({ detail, subTasks }) => [
      detail,
      ...subTasks.map(({ title }) => title),
    ]),
  );
  for (const { taskId, what, isOn, at } of made.values()) {
    if ((deletions.get(taskId) ?? 0) >= at) continue;
    const task = realm.find(Task, taskId);
    const rule = task?.recurringTaskId ? realm.find(RecurringTask, task.recurringTaskId) : null;
    // With its whole series.
    if (isDeleted(task?.docStatus) && isDeleted(rule?.docStatus)) continue;
    // What the whole series says is not the first day's own.
    if ((!task || isDeleted(task.docStatus)) && written.has(what)) continue;
    if (!task || isDeleted(task.docStatus)) throw new Error(`${what} went with its task ${taskId}`);
    if (!isOn(task)) throw new Error(`${what} is lost on ${taskId}`);
  }
}

const today = () => formatDateToYMD(new Date());

function checkRows(lived: ReadonlySet<string>): void {
  const { realm } = currentOwner();
  for (const { day, tasks } of rowsOn(-20, 20)) {
    for (const [title, same] of Map.groupBy(tasks, (task) => task.title)) {
      // What two people wrote on the same day may stand on two tasks.
      const isEdited = (task: ShownTask) => !('isVirtual' in task) && !isCopy(realm.find(Task, task._id)!);
      if (same.length > 1 && !same.every(isEdited))
        throw new Error(`${title} stands on ${day} ${same.length} times`);
      const [task] = same;
      if (day < today() && isOpen(task!) && 'isVirtual' in task! && !lived.has(`${title} ${day}`))
        throw new Error(`${title} is overdue since ${day}, and never was there`);
      const items = task!.subTasks.map((item) => item.title);
      if (new Set(items).size < items.length) throw new Error(`${title} has an item twice on ${day}`);
      if (!task!.recurringTaskId && task!.status === TaskStatus.Finished && task!.subTasks.some(isOpen))
        throw new Error(`${title} is finished with an open item`);
    }
  }
}

/** Every open task that is to ring does so once, at its time. */
async function checkRings(): Promise<void> {
  const pending = await present.notifications.getPending();
  const until = moveDays(new Date(), 20).getTime();
  const rings = pending.map(({ body, timestamp }) => `${timestamp} ${body}`);
  const due = rowsOn(0, 21).flatMap(({ tasks }) =>
    tasks.flatMap((task) => {
      const date = ringsAt(task);
      return date && toDate(date).getTime() > Date.now() ? [`${toDate(date).getTime()} ${task.title}`] : [];
    }),
  );
  const near = (all: string[]) => all.filter((ring) => Number(ring.split(' ')[0]) < until).toSorted();
  if (near(rings).join() !== near(due).join()) {
    const [extra, missing] = [
      near(rings).filter((ring) => !due.includes(ring)),
      near(due).filter((ring) => !rings.includes(ring)),
    ];
    throw new Error(`rings wrongly: ${JSON.stringify({ extra, missing })}`);
  }
}
