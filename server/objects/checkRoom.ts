// Whether the disk has room for one more file of an account. Pictures fill it long before texts do, and those must always find room.
import type { Backend } from '../Backend.ts';
import { StorageError } from './StorageError.ts';

/** Visitors cost nothing, so anybody can be many of them. Of each room they get this share. */
const VISITORS_SHARE = 0.05;

/** Bytes that pictures leave free for everybody's texts, and what visitors leave to all others besides. */
const KEPT_FREE = { formal: 1_000_000_000, visitor: 3_000_000_000 };

/** Throws the refusal. A full account stays full; a full disk may have room again later, and the app asks again by itself. */
export function checkRoom({ accounts, objects, world }: Backend, account: string, size: number): void {
  const isVisitor = accounts.isVisitor(account);
  const room = world.roomForPictures * (isVisitor ? VISITORS_SHARE : 1);
  if (objects.sizeOfAll(account) + size > room) throw new StorageError('QuotaExceeded');
  if (world.freeSpace() - size > (isVisitor ? KEPT_FREE.visitor : KEPT_FREE.formal)) return;
  world.log({ event: 'diskAlmostFull', free: world.freeSpace() });
  throw new StorageError('ServerBusy');
}
