// Fails when the app calls something that one of the oldest browsers lacks and that nothing fills in.
import { join } from 'node:path';
import { buildApp } from '../buildApp.ts';
import { FILL_INS } from './fillIns.ts';
import { findInBuild } from './findInBuild.ts';
import { findInSources } from './findInSources.ts';
import { findInStyles } from './findInStyles.ts';
import { measureFillIns } from './measureFillIns.ts';
import { browsers, platformParts, type Since, styleParts, type Use, whoLacks } from './platformParts.ts';

/** What is used where it is there, and why the others can do without. */
const doneWithout: Readonly<Record<string, readonly string[]>> = {
  'React asks first, or calls it only for a component that the app does not use': [
    'Element#startViewTransition',
    'navigation',
  ],
  'only a hint': ['OffscreenCanvasRenderingContext2D#imageSmoothingQuality', 'text-size-adjust'],
  'only for those with a mouse': ['cursor', 'resize', 'scrollbar-color', 'scrollbar-width', '::selection'],
  'only for iPhones': ['-webkit-tap-highlight-color', '-webkit-touch-callout'],
  'lines break less evenly': ['text-wrap'],
  'long lists take a little longer': ['content-visibility', 'CSSStyleProperties#contentVisibility'],
  'what was swiped away leaves once more': ['PopStateEvent#hasUAVisualTransition'],
  'see GrowingField.module.css': ['field-sizing'],
};

const nameOf = ({ owner, name, isStatic }: Omit<Use, 'place'>) =>
  owner === null ? name : `${owner}${isStatic ? '.' : '#'}${name}`;

/** Each with the first browsers that have it. The data doesn't tell what is static in the language, so there it counts as both. */
const missing = [...platformParts, ...styleParts]
  .filter(({ since }) => whoLacks(since).length > 0)
  .flatMap((part) =>
    (part.isStatic === null ? [true, false] : [part.isStatic]).map((isStatic) => ({ ...part, isStatic })),
  );

/** No browser has one of them later than all that is filled in: `public/olderBrowser.js` asks for these two alone. */
const YOUNGEST = ['Iterator', 'URL.parse'];

const missingByName = new Map(missing.map((part) => [nameOf(part), part]));
const isAskedFor = (since: Since) =>
  browsers.every((browser) =>
    YOUNGEST.some((name) => missingByName.get(name)!.since[browser] >= since[browser]),
  );

await buildApp();
const filled = await measureFillIns(join('dist', FILL_INS), missing);
const filledNames = new Set(filled.map(nameOf));
/** Workers have a world of their own. */
const isFilledIn = (name: string, place: string) => filledNames.has(name) && !/(?:^sw|\.worker)/.test(place);

const calls = [...findInBuild('dist'), ...findInSources('src')]
  .map((use) => ({ name: nameOf(use), place: use.place }))
  .filter(({ name }) => missingByName.has(name));
const called = new Set(calls.map(({ name }) => name));
const used = Map.groupBy(
  [...calls.filter(({ name, place }) => !isFilledIn(name, place)), ...findInStyles('dist')],
  ({ name }) => name,
);

const allowed = new Set(Object.values(doneWithout).flat());
const faults = [
  ...[...used]
    .filter(([name]) => !allowed.has(name) && !allowed.has(name.split(':')[0]!))
    .map(([name, places]) => `${name} is missing in one of the oldest browsers: ${places[0]!.place}`),
  ...filled
    .filter((part) => called.has(nameOf(part)) && !isAskedFor(part.since))
    .map((part) => `public/olderBrowser.js does not notice that ${nameOf(part)} is missing.`),
  ...[...allowed]
    .filter((name) => ![...used.keys()].some((each) => each === name || each.startsWith(`${name}:`)))
    .map((name) => `${name} is no longer used: take it from the list in scripts/browsers/check.ts.`),
];
if (faults.length > 0) console.log(faults.join('\n'));
process.exitCode = faults.length === 0 ? 0 : 1;
