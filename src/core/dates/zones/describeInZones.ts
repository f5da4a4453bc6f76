// Runs date tests with the device in several time zones. Dates must be made inside the tests, not in their tables.
import { afterAll, beforeAll, describe } from 'vitest';

const ZONES = [
  'Asia/Shanghai',
  'America/New_York',
  // 12:45 ahead of UTC, 13:45 in summer.
  'Pacific/Chatham',
  // The clocks change at midnight: one day of the year begins at 01:00.
  'America/Santiago',
];

export function describeInZones(tests: (zone: string) => void): void {
  describe.each(ZONES)('in %s', (zone) => {
    const before = process.env.TZ;
    beforeAll(() => {
      process.env.TZ = zone;
    });
    afterAll(() => {
      if (before === undefined) delete process.env.TZ;
      else process.env.TZ = before;
    });
    tests(zone);
  });
}
