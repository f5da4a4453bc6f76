// What `fillIns.js` really brings: it runs in a realm of its own that lacks all that the oldest browsers lack.
import { readFileSync } from 'node:fs';
import { Worker } from 'node:worker_threads';
import type { PlatformPart } from './platformParts.ts';
import { takeAway } from './takeAway.ts';

/** `missing` must tell of each part whether it is static. Gives those that are there again. */
export function measureFillIns<Part extends Pick<PlatformPart, 'owner' | 'name' | 'isStatic'>>(
  file: string,
  missing: readonly Part[],
): Promise<Part[]> {
  const isThere = ({ owner, name, isStatic }: Part) => {
    const holder = (owner ? Reflect.get(globalThis, owner) : globalThis) as
      | { prototype?: object }
      | undefined;
    const place = isStatic ? holder : holder?.prototype;
    return place !== undefined && name in place;
  };
  const code = `
    const { workerData, parentPort } = require('node:worker_threads');
    const answer = parentPort.postMessage.bind(parentPort);
    (${String(takeAway)})(workerData);
    Object.assign(globalThis, { window: globalThis, OffscreenCanvas: true, CSS: { supports: () => true } });
    ${readFileSync(file, 'utf8')}
    answer(workerData.map(${String(isThere)}));`;
  return new Promise((resolve, reject) => {
    const worker = new Worker(code, { eval: true, workerData: missing });
    worker.once('message', (there: boolean[]) => resolve(missing.filter((_, at) => there[at])));
    worker.once('error', reject);
  });
}
