// After each start of the server, which may go on from a backup: the device gives back what no upload brings, pictures and the reviews
// of journals.
import * as v from 'valibot';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { countReviews } from '#core/records/reviewAllowance.ts';
import { isReviewProperty, Note } from '#core/schema/Note.ts';
import { device } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { hasReturned, knownStart, noteReturned } from '#sync/download/knownServer.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { NoRoomError, TooLargeError } from '#sync/storage/StorageClient.ts';
import { askServer, NetworkError } from './askServer.ts';
import { RunStopped, type SyncRun, waitIn } from './SyncRun.ts';

const lost = v.object({ pictures: v.array(v.string()), reviews: v.array(v.string()) });

/** In one call: a review has some two thousand bytes. */
const REVIEWS_AT_ONCE = 100;

const inTurn = takeTurns();

/** Milliseconds until pictures for which there is no way or no room are tried again. */
const REST = 60 * 60_000;
const restsUntil = new WeakMap<Database, number>();

/** One file at a time. Never rejects: where it breaks off, the next sync goes on. */
export async function returnLost(run: SyncRun): Promise<void> {
  try {
    await inTurn(() => compare(run));
  } catch (error) {
    if (!(error instanceof RunStopped)) SyncLogger.warn('【SYNC】图片和回顾未能送回服务器:', error);
  }
}

async function compare(run: SyncRun): Promise<void> {
  const { database, userId, clock } = run;
  const isResting = clock.now() < (restsUntil.get(database) ?? 0);
  if (!run.isCurrent() || hasReturned(database) || isResting) return;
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
    const lostPictures = missing.pictures.map((key) => [key, pictures.get(key)!] as const);
    if (!(await returnPictures(run, lostPictures))) {
      restsUntil.set(database, clock.now() + REST);
      return;
    }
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

/** One after the other: all devices begin at the same time. Gives whether none has to be tried again. */
async function returnPictures(
  run: SyncRun,
  pictures: readonly (readonly [key: string, path: string])[],
): Promise<boolean> {
  let isAnyTooLarge = false;
  for (const [key, path] of pictures) {
    const refusal = await waitIn(run, returnPicture(key, path));
    if (refusal instanceof NoRoomError) return false;
    isAnyTooLarge ||= refusal !== null;
  }
  return !isAnyTooLarge;
}

/** What the server draws smaller is no JPEG file. Another device may have the whole picture. */
const JPEG = [0xff, 0xd8];

/** Gives why it can't be taken now, but may be later. */
async function returnPicture(key: string, path: string): Promise<TooLargeError | NoRoomError | null> {
  try {
    const picture = await device.files.readBlob(path);
    const start = new Uint8Array(await picture.slice(0, JPEG.length).arrayBuffer());
    if (JPEG.every((byte, at) => start[at] === byte)) await OssUtils.returnPicture(key, path);
  } catch (error) {
    if (error instanceof NetworkError) throw error;
    SyncLogger.warn('【图片】无法送回服务器:', key, error);
    if (error instanceof TooLargeError || error instanceof NoRoomError) return error;
  }
  // Also when the copy has made room for another, or the server wants none.
  return null;
}
