// The way in for all bodies. Most of what the large ones bring stays on the disk, so nobody brings more than so much of it in a day,
// and visitors nothing more once the disk is nearly full.
import type { Backend } from '../Backend.ts';
import type { Sender } from './Sender.ts';

const DAY = 24 * 60 * 60_000;

/** Bytes. With such calls people sign in, and those must always get through. */
const SMALL = 1_000_000;

/** Of an account's bytes. Anybody can be many visitors, so all from one network have it together. */
const VISITORS_SHARE = 1 / 3;

/** Bytes of the disk that visitors leave to everybody else's texts. Pictures leave more, so that visitors can still write when they stop. */
const KEPT_FREE = 800_000_000;

/** As `BodyReader.read`. What finds no room today stays on its device, which asks again by itself. */
export async function readBody<T>(
  { accounts, bodies, limiter, world }: Backend,
  request: Request,
  limit: number,
  sender: Sender,
  work: (content: Buffer<ArrayBuffer>) => Promise<T>,
  /** Each has a day's bytes of its own: a few hundred photos must not keep back a text. */
  kind: 'texts' | 'pictures' = 'texts',
): Promise<T | 'tooLarge' | 'noRoom'> {
  const { account, network } = sender;
  if (account === null || limit <= SMALL) return bodies.read(request, limit, sender, work);

  const isVisitor = accounts.isVisitor(account);
  if (isVisitor && world.freeSpace() < KEPT_FREE) return 'noRoom';
  const key = isVisitor ? `${kind} of visitors ${network}` : `${kind} ${account}`;
  const daily = { calls: world.bytesPerDay * (isVisitor ? VISITORS_SHARE : 1), per: DAY };
  if (limiter.isUsedUp(key, daily, world.clock())) return 'noRoom';
  return bodies.read(request, limit, sender, (content) => {
    limiter.count(key, daily, world.clock(), content.length);
    return work(content);
  });
}
