// After each start of the server, which may go on from a backup: the device gives back what no upload brings, pictures and the reviews
// of journals.
import * as v from 'valibot';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { countReviews } from '#core/records/reviewAllowance.ts';
import { isReviewProperty, Note } from '#core/schema/Note.ts';
import { device } from '#platform/device/device.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { hasReturned, knownStart, noteReturned } from '#sync/download/syncStates.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { askServer, NetworkError } from './askServer.ts';
import { RunStopped, type SyncRun, waitIn } from './SyncRun.ts';

const lost = v.object({ pictures: v.array(v.string()), reviews: v.array(v.string()) });

/** In one call: a review has some two thousand bytes. */
const REVIEWS_AT_ONCE = 100;

const inTurn = takeTurns();

/** One file at a time. Never rejects: where it breaks off, the next sync goes on. */
export async function returnLost(run: SyncRun): Promise<void> {
  try {
    await inTurn(() => compare(run));
  } catch (error) {
    if (!(error instanceof RunStopped)) SyncLogger.warn('【SYNC】图片和回顾未能送回服务器:', error);
  }
}

async function compare(run: SyncRun): Promise<void> {
  const { database, userId } = run;
  if (!run.isCurrent() || hasReturned(database)) return;
  const start = knownStart(database);
  const pictures = await waitIn(run, keptPictures.ownOf(userId));
  const notes = database.objects(Note).items.filter((note) => countReviews(note) > 0);
  if (pictures.size + notes.length > 0) {
    const reviews = Object.fromEntries(notes.map((note) => [note._id, countReviews(note)]));
    const question = { pictures: [...pictures.keys()], reviews };
    const missing = v.parse(lost, await askServer(run, 'sync/findLost', question, '同步失败'));
    await returnReviews(
      run,
      notes.filter(({ _id }) => missing.reviews.includes(_id)),
    );
    // One after the other: all devices begin at the same time.
    for (const key of missing.pictures) await waitIn(run, returnPicture(key, pictures.get(key)!));
  }
  database.write(() => noteReturned(database, start));
}

async function returnReviews(run: SyncRun, notes: readonly Note[]): Promise<void> {
  for (let from = 0; from < notes.length; from += REVIEWS_AT_ONCE) {
    const reviews = notes.slice(from, from + REVIEWS_AT_ONCE).map((note) => {
      const names = Object.keys(Note.props).filter((name) => name === '_id' || isReviewProperty(name));
      return Object.fromEntries(names.map((name) => [name, toJSONPure(note[name as keyof Note])]));
    });
    await askServer(run, 'sync/returnReviews', { reviews }, '同步失败');
  }
}

/** What the server draws smaller is no JPEG file. Another device may have the whole picture. */
const JPEG = [0xff, 0xd8];

async function returnPicture(key: string, path: string): Promise<void> {
  try {
    const picture = await device.files.readBlob(path);
    const start = new Uint8Array(await picture.slice(0, JPEG.length).arrayBuffer());
    if (JPEG.every((byte, at) => start[at] === byte)) await OssUtils.returnPicture(key, path);
  } catch (error) {
    if (error instanceof NetworkError) throw error;
    // The copy has made room for another, or the server wants none.
    SyncLogger.warn('【图片】无法送回服务器:', key, error);
  }
}
