// New stories, a thousand of each kind unless told otherwise. `npm run soak 5000` runs more, `npm run soak 1 43` repeats the one with
// the seed 43. A seed that fails belongs into syncModel.test.ts.
import { runStories } from './runStories.ts';

const [count = 1000, first = Date.now() % 1_000_000_000] = process.argv.slice(2).map(Number);
const seeds = Array.from({ length: count }, (_, place) => first + place);
const failures = [...(await runStories(seeds)), ...(await runStories(seeds, true))];
for (const failure of failures) console.log(failure);
console.log(`${2 * count} stories from seed ${first} on: ${failures.length} failed`);
process.exitCode = failures.length === 0 ? 0 : 1;
