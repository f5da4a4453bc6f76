// The way in for all bodies. What some of them bring stays on the disk, so nobody leaves more than so much there in a day, and visitors
// nothing more once the disk is nearly full.
import type { Backend } from '../Backend.ts';
import { StartError } from '../StartError.ts';
import type { Sender } from './Sender.ts';

const DAY = 24 * 60 * 60_000;

/** Of an account's bytes. Anybody can be many visitors, so all from one network have it together. */
const VISITORS_SHARE = 1 / 3;

/** Bytes of the disk that visitors leave to everybody else's texts. Pictures leave more, so that visitors can still write when they stop. */
const KEPT_FREE = 800_000_000;

/** Each has a day's bytes of its own: a few hundred photos must not keep back a text. */
type Kind = 'texts' | 'pictures';

/** The window in which a sender's bytes are counted, and how many it has. */
function dayOf({ accounts, world }: Backend, { account, network }: Sender, kind: Kind) {
  // A stranger is about to be a visitor.
  const isVisitor = account === null || accounts.isVisitor(account);
  const key = isVisitor ? `${kind} of visitors ${network}` : `${kind} ${account}`;
  return { isVisitor, key, daily: { calls: world.bytesPerDay * (isVisitor ? VISITORS_SHARE : 1), per: DAY } };
}

/** Whoever runs the server can make room. Its users only see that something doesn't go up. */
export const tellNearlyFull = ({ faults }: Backend): void =>
  faults.note(
    'disk',
    new StartError(
      "The disk with Kestova's data is nearly full: some texts and pictures stay on their devices until there is more room.",
    ),
  );

/** Whether the sender may leave anything more on the disk today. */
export function hasRoom(backend: Backend, sender: Sender, kind: Kind = 'texts'): boolean {
  const { limiter, world } = backend;
  const { isVisitor, key, daily } = dayOf(backend, sender, kind);
  if (isVisitor && backend.freeSpace < KEPT_FREE) {
    tellNearlyFull(backend);
    return false;
  }
  return !limiter.isUsedUp(key, daily, world.clock());
}

/**
 * As `BodyReader.read`. What finds no room today stays on its device, which asks again by itself. `kind`: null for a call that brings
 * nothing to keep.
 */
export async function readBody<T>(
  backend: Backend,
  request: Request,
  limit: number,
  sender: Sender,
  work: (content: Buffer<ArrayBuffer>) => Promise<T>,
  kind: Kind | null,
): Promise<T | 'tooLarge' | 'noRoom'> {
  const { bodies, limiter, world } = backend;
  if (kind === null) return bodies.read(request, limit, sender, work);

  if (!hasRoom(backend, sender, kind)) return 'noRoom';
  const { key, daily } = dayOf(backend, sender, kind);
  return bodies.read(request, limit, sender, (content) => {
    limiter.count(key, daily, world.clock(), content.length);
    return work(content);
  });
}

/** A call may leave more than it has brought: a few bytes make a list, or leave a copy of a long text in the one that it was in. */
export function countMore(backend: Backend, sender: Sender, bytes: number): void {
  if (bytes <= 0) return;
  const { key, daily } = dayOf(backend, sender, 'texts');
  backend.limiter.count(key, daily, backend.world.clock(), bytes);
}
