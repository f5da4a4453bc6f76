// Two devices of one account ring for the same series, and one of them doesn't hear for days how the other has changed it.
import { afterEach, beforeEach, expect, test } from 'vitest';
import { endOfDay, isSameDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import type { MemoryNotifications } from '#platform/device/memory/memoryNotifications.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { ringSeriesAhead } from '#tasks/reminders/seriesAhead.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { addSeries, scheduleOf, shownOn } from '#tasks/testing/taskFixtures.ts';
import { createServer } from '../createServer.ts';
import { Chance } from './Chance.ts';
import { FaultyNetwork } from './FaultyNetwork.ts';
import { ModelDevice } from './ModelDevice.ts';
import { VirtualWorld } from './VirtualWorld.ts';

const DAILY = { repeat: RepeatType.Daily };
const ON_TIME = { reminderConfig: { type: 1, data: 0 } };
const MINUTE = 60_000;

const world = new VirtualWorld();
const { level } = Logger;
let restoreDate: () => void;
let phone: ModelDevice;
let tablet: ModelDevice;

beforeEach(async () => {
  world.now = new Date(2025, 2, 7, 7).getTime();
  restoreDate = world.setDate();
  Logger.level = LogLevel.NONE;
  const server = createServer({ dataFolder: ':memory:', clock: () => world.now, hasRateLimits: false });
  const userId = server.backend.accounts.create() as ObjectId;
  const expiresAt = Number.MAX_SAFE_INTEGER;
  const token = server.backend.tokens.issue({ account: userId, expiresAt, viewing: false });
  const chance = new Chance(1);
  const network = new FaultyNetwork({ world, chance, server, onExchange: () => {} });
  network.isHealed = true;
  const create = () => new ModelDevice({ world, chance, network, onOpen: () => {}, spoil: (run) => run });
  [phone, tablet] = [create(), create()];
  for (const each of [phone, tablet]) await on(each, () => each.signIn({ userId, token }));
  await followAll();
});
afterEach(() => {
  Logger.level = level;
  restoreDate();
});

async function on<T>(actor: ModelDevice, act: () => T): Promise<Awaited<T>> {
  let result!: Awaited<T>;
  world.after(1, async () => (result = await act()), actor);
  await world.play();
  return result;
}

/** What an open app does on each new day, with or without a network. */
async function followAll(): Promise<void> {
  for (const each of [phone, tablet]) {
    const { database, account } = each.process!;
    await on(each, () => void each.sync().then(() => ringSeriesAhead(database, account.userId)));
  }
}

/** The days pass. Tells what each device rings for on each of them. */
async function live(days: number): Promise<{ onPhone: string[]; onTablet: string[] }> {
  const rung = { onPhone: [] as string[], onTablet: [] as string[] };
  for (let day = 0; day < days; day++) {
    world.now = endOfDay(new Date(world.now)).getTime() + MINUTE;
    await followAll();
    world.now = endOfDay(new Date(world.now)).getTime() - MINUTE;
    rung.onPhone.push(await on(phone, ringsOfToday));
    rung.onTablet.push(await on(tablet, ringsOfToday));
  }
  return rung;
}

/** Such as "8 看书, 20 吃药". */
async function ringsOfToday(): Promise<string> {
  const shown = await (device.notifications as MemoryNotifications).getShown();
  return shown
    .filter(({ timestamp }) => isSameDay(new Date(timestamp), new Date()))
    .toSorted((a, b) => a.timestamp - b.timestamp || a.body.localeCompare(b.body))
    .map(({ timestamp, body }) => `${new Date(timestamp).getHours()} ${body}`)
    .join(', ');
}

test.each([
  ['has lain open', 5, false],
  ['was without a network', 10, true],
])(
  'a series that moved and one that was deleted ring nowhere at their old time once a tablet %s for %i days',
  async (_, days, isOffline) => {
    const [moved, deleted] = await on(phone, () =>
      ['吃药', '跑步'].map((title) => addSeries('2025-03-07 08:00', DAILY, { title, ...ON_TIME })),
    );
    await followAll();
    tablet.isOffline = isOffline;
    await on(phone, () => {
      TaskService.setSchedule({ id: moved!.master._id }, scheduleOf('2025-03-07 20:00', DAILY, ON_TIME));
      TaskService.delete({ id: deleted!.first._id }, 'all');
    });
    await on(tablet, () => {
      for (const { rule } of [moved!, deleted!]) {
        TaskService.setStatus({ recurringTaskId: rule._id, date: '2025-03-07' }, 2);
        TaskService.update({ recurringTaskId: rule._id, date: '2025-03-19' }, { detail: '膝盖疼' });
      }
    });

    const apart = await live(days);
    expect(apart.onPhone).toEqual(Array(days).fill('20 吃药'));
    expect(apart.onTablet).toEqual(Array(days).fill(isOffline ? '8 吃药, 8 跑步' : '20 吃药'));

    tablet.isOffline = false;
    const together = Array(15 - days).fill('20 吃药');
    expect(await live(15 - days)).toEqual({ onPhone: together, onTablet: together });
    const notes = await on(phone, () =>
      shownOn(['2025-03-19'])[0]!.map(({ title, detail }) => title + detail),
    );
    expect(notes.toSorted()).toEqual(['吃药膝盖疼', '跑步膝盖疼']);
  },
);
