// One question of the sync. It names the start of the server that the device knows; a server that has been started since answers
// nothing else before the device has caught up with it.
import * as v from 'valibot';
import { knownStart } from '#sync/download/knownServer.ts';
import { askServer } from './askServer.ts';
import { catchUp } from './catchUp.ts';
import type { SyncRun } from './SyncRun.ts';

const startNews = v.object({
  start: v.string(),
  since: v.pipe(
    v.string(),
    v.isoTimestamp(),
    v.transform((text) => new Date(text)),
  ),
});

/** A server that starts more often while it is asked has to be repaired first. */
const MOST_STARTS = 3;

/** `ask` is called again after each start: by then the device may have turned back to an earlier position. */
export async function askKnownServer(
  run: SyncRun,
  path: string,
  ask: () => object,
  failure: string,
): Promise<unknown> {
  for (let starts = 0; starts <= MOST_STARTS; starts++) {
    const start = knownStart(run.database);
    const answer = await askServer(run, path, { ...ask(), start }, failure);
    const { success: isNews, output: news } = v.safeParse(startNews, answer);
    if (isNews) await catchUp(run, news);
    // What the server said before its last start may no longer be so.
    else if (knownStart(run.database) === start) return answer;
  }
  throw new Error('服务器反复重启');
}
