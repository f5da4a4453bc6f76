// Keeps what image elements have loaded, for times without a network.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { drawCopies } from './drawCopies.ts';
import { KEPT_COPY, shrink } from './pictureCopy.ts';

const inTurn = takeTurns();

/** `size`: in pixels, as the element has it. */
export async function keepShown(address: string, size: Size): Promise<void> {
  try {
    await inTurn(() => keep(address, size));
  } catch (error) {
    SyncLogger.warn('【图片】无法保留副本:', error);
  }
}

async function keep(address: string, shown: Size): Promise<void> {
  const size = shrink(shown, KEPT_COPY.mostPixels);
  if (!(await keptPictures.lacks(address, size))) return;
  await keptPictures.keep(address, await read(address, size.width < shown.width), size);
}

/** The browser has it at hand: no picture is asked for twice. */
async function read(address: string, isTooLarge: boolean): Promise<Blob> {
  if (isTooLarge) return (await drawCopies(address, [KEPT_COPY])).copies[0]!;
  const answer = await fetch(address, { cache: 'force-cache' });
  if (!answer.ok) throw new Error(`${answer.status}`);
  return answer.blob();
}
