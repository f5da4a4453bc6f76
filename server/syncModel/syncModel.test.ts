import { expect, test } from 'vitest';
import { plantedFaults } from './plantedFaults.ts';
import { findFault, runStories } from './runStories.ts';

/** A seed that fails in a soak joins them. */
const failedOnce = [
  15160, 62253, 62943, 71694, 71997, 72507, 73982, 74787, 300618, 302112, 305394, 313026, 313461, 316203,
  322566, 804669, 805353, 811647, 2000568,
];
const seeds = [...failedOnce, ...Array.from({ length: 300 }, (_, place) => place + 1)];
/** A search ends with the first story that shows its fault. One that needs a rare story is looked for there first. */
const manySeeds = [176, ...Array.from({ length: 3000 }, (_, place) => place + 1)];
/** Some seconds on a machine of its own, minutes on a busy one. */
const timeout = 600_000;

test('phones agree in the end, whatever happened to them', { timeout }, async () => {
  expect(await runStories(seeds)).toEqual([]);
});

test('who lets tasks repeat and changes how loses nothing', { timeout }, async () => {
  const seeds = Array.from({ length: 200 }, (_, place) => place + 201);
  expect(await runStories(seeds, true)).toEqual([]);
});

test.concurrent.each(Object.keys(plantedFaults))('the fault "%s" would show', { timeout }, async (fault) => {
  expect(await findFault(manySeeds, fault)).toHaveLength(1);
});
