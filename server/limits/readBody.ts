// The way in for all bodies. Most of what the large ones bring stays on the disk, so nobody brings more than so much of it in a day.
import type { Backend } from '../Backend.ts';
import type { Sender } from './Sender.ts';

const DAY = 24 * 60 * 60_000;

/** Bytes. With such calls people sign in, and those must always get through. */
const SMALL = 1_000_000;

/** Of an account's bytes. Anybody can be many visitors, so all from one network have it together. */
const VISITORS_SHARE = 1 / 3;

/** As `BodyReader.read`. What finds no room today stays on its device, which asks again by itself. */
export async function readBody<T>(
  { accounts, bodies, limiter, world }: Backend,
  request: Request,
  limit: number,
  sender: Sender,
  work: (content: Buffer<ArrayBuffer>) => Promise<T>,
): Promise<T | 'tooLarge' | 'noRoom'> {
  const { account, network } = sender;
  if (account === null || limit <= SMALL) return bodies.read(request, limit, sender, work);

  const isVisitor = accounts.isVisitor(account);
  const key = isVisitor ? `bytes of visitors ${network}` : `bytes ${account}`;
  const daily = { calls: world.bytesPerDay * (isVisitor ? VISITORS_SHARE : 1), per: DAY };
  if (limiter.isUsedUp(key, daily, world.clock())) return 'noRoom';
  return bodies.read(request, limit, sender, (content) => {
    limiter.count(key, daily, world.clock(), content.length);
    return work(content);
  });
}
