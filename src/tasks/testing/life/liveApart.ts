// One seed for two devices of a user: they share some tasks, live apart in different time zones, and meet again.
import { vi } from 'vitest';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { User } from '#core/schema/User.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { alignCopies } from '#tasks/recurring/alignCopies.ts';
import { merged } from '#tasks/testing/merged.ts';
import { ordersDone } from '#tasks/testing/ringing.ts';
import { checkShown } from './checkTasks.ts';
import { Life } from './Life.ts';
import { nextDeed } from './nextDeed.ts';

const STEPS_TOGETHER = 25;
const STEPS_APART = 20;

export async function liveApart(seed: number): Promise<void> {
  vi.setSystemTime(new Date('2025-02-20 08:30'));
  const life = await Life.begin(seed);
  const story: string[] = [];
  const live = async (steps: number) => {
    for (let step = 0; step < steps; step++) {
      life.passHours(30);
      const { name, act } = nextDeed(life);
      const result = act();
      // Before the clock moves on.
      await ordersDone();
      story.push(`${new Date().toString().slice(0, 33)} ${name} ${result.ok ? 'ok' : result.message}`);
    }
  };
  const zone = process.env.TZ;
  try {
    await live(STEPS_TOGETHER);
    // What one device does to a whole series and the other to its parts cannot both come true.
    life.changesWholeSeries = false;
    const here = life.realm;
    const there = await merged(here);
    const now = Date.now();
    await live(STEPS_APART);
    checkShown(life);
    vi.setSystemTime(now);
    process.env.TZ = life.pick(['Asia/Shanghai', 'America/New_York', 'Pacific/Chatham']);
    story.push('the other device');
    switchTo(life, there);
    await live(STEPS_APART);
    checkShown(life);
    switchTo(life, await merged(here, there));
    await alignCopies(life.realm);
    checkShown(life);
  } catch (error) {
    throw new Error(`Seed ${seed}: ${String(error)}\n${story.join('\n')}`, { cause: error });
  } finally {
    process.env.TZ = zone;
  }
}

function switchTo(life: Life, database: Database): void {
  SharedCommon.updateRealm(database);
  const user = database.find(User, life.user._id);
  SharedCommon.updateUser(user);
  Object.assign(life, { realm: database, user });
}
