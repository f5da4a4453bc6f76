// The whole task engine, driven at random. To try more seeds than usual: `SEEDS=1000-1999 npx vitest run TaskService`.
import { afterEach, beforeEach, test, vi } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { liveApart } from './testing/life/liveApart.ts';
import { liveMonths } from './testing/life/liveMonths.ts';

const [first = 1, last = 2] = (process.env.SEEDS ?? '1-2').split('-').map(Number);
const seeds = Array.from({ length: last - first + 1 }, (_, i) => first + i);

vi.setConfig({ testTimeout: 60_000 });

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

describeInZones(() => {
  test.each(seeds)('months of a user who does everything (seed %i)', liveMonths);
  test.each(seeds)('two devices that live apart for a while (seed %i)', liveApart);
});
