// `npm run bench`: runs every benchmark of this folder, or those whose file names contain one of the given words.
// Ends with 1 when a demanded figure is missed or a benchmark fails.
import { readdirSync } from 'node:fs';
import { type Bench, type Figure, isMissed } from './Figure.ts';

const wanted = process.argv.slice(2);
const files = readdirSync(import.meta.dirname)
  .filter((name) => name.endsWith('.bench.ts'))
  .filter((name) => wanted.length === 0 || wanted.some((word) => name.includes(word)))
  .toSorted();

const rounded = (value: number): string => Number(value.toPrecision(3)).toString();

function describe(figure: Figure): string {
  const { label, value, unit, atMost, atLeast, others = {} } = figure;
  const demands = [
    atMost === undefined ? '' : `at most ${atMost}`,
    atLeast === undefined ? '' : `at least ${atLeast}`,
  ].filter(Boolean);
  const notes = [...Object.entries(others).map(([name, other]) => `${name} ${rounded(other)}`), ...demands];
  const mark = isMissed(figure) ? '✗' : demands.length > 0 ? '✓' : ' ';
  return `${mark} ${label.padEnd(52)} ${rounded(value).padStart(7)} ${unit.padEnd(3)} ${notes.join(', ')}`;
}

let missed = 0;
let failed = 0;
for (const file of files) {
  const bench = (await import(`./${file}`)) as Bench;
  console.log(`\n${bench.name}`);
  try {
    const figures = await bench.run();
    for (const figure of figures) console.log(describe(figure));
    missed += figures.filter(isMissed).length;
  } catch (error) {
    console.error('✗ failed:', error);
    failed++;
  }
}
console.log(`\n${files.length} benchmarks: ${missed} demanded figures missed, ${failed} failed`);
process.exit(missed + failed === 0 && files.length > 0 ? 0 : 1);
