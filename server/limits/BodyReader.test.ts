/*
 * Checks how bodies share memory while they arrive, with sizes of a few bytes so that each sum can
 * be followed by hand. A body comes as two halves from a stream that the test controls, which lets
 * one stay half read while others try to get in. `readHalf` leaves it in that state, `readAtOnce`
 * has everything ready before the reading starts. The last test covers how addresses are grouped
 * into networks.
 */
import { expect, test } from 'vitest';
import { BodyReader } from './BodyReader.ts';
import { networkOf, type Sender } from './Sender.ts';

/** Comes in two halves, the second when `finish` is called. */
function startBody(size: number) {
  // The stream calls `start` while it is being constructed, so `finish` is set before it is
  // returned.
  let finish!: () => void;
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      controller.enqueue(new Uint8Array(size / 2));
      finish = () => {
        controller.enqueue(new Uint8Array(size / 2));
        controller.close();
      };
    },
  });
  // Node refuses a stream as the body of a request without `duplex`.
  const request = new Request('http://localhost', { method: 'POST', body, duplex: 'half' } as RequestInit);
  return { request, finish };
}

const sender = (account: string | null, network: string): Sender => ({ account, network });
const [home, elsewhere] = [sender('a', 'home'), sender('b', 'elsewhere')];
const sizeOf = async (content: Buffer) => content.length;

/** A sender's body that has come up to its half, and whose reading has begun. */
function readHalf(bodies: BodyReader, size: number, from: Sender) {
  const { request, finish } = startBody(size);
  // The limit of 20 is above every size used with it, so only a lack of shared room or silence can
  // end such a body.
  return { outcome: bodies.read(request, 20, from, sizeOf), finish };
}

function readAtOnce(bodies: BodyReader, size: number, from = home, limit = 10) {
  const { request, finish } = startBody(size);
  finish();
  return bodies.read(request, limit, from, sizeOf);
}

test('bodies have a limit each and a share for each sender, which leave room again for the next', async () => {
  const bodies = new BodyReader({ together: 16, share: 10, silence: 60_000 });
  expect([await readAtOnce(bodies, 8, home, 8), await readAtOnce(bodies, 8, home, 7)]).toEqual([
    8,
    'tooLarge',
  ]);

  // Holds 4 bytes from here on: the half that has come, not the 8 it will have.
  const slow = readHalf(bodies, 8, home);
  // Neither another address nor another account helps the sender.
  for (const other of [home, sender('a', 'away'), sender('b', 'home'), sender(null, 'home')]) {
    // With the 4 of the slow body, 6 more just fill the share of 10, while 8 more would make 12.
    expect([await readAtOnce(bodies, 6, other), await readAtOnce(bodies, 8, other)]).toEqual([6, 'noRoom']);
  }
  // Shares neither account nor network with the slow body, so it has a full share: 4 + 10 stays
  // within the 16 for all.
  expect(await readAtOnce(bodies, 10, elsewhere)).toBe(10);
  slow.finish();
  expect(await slow.outcome).toBe(8);
  expect(await readAtOnce(bodies, 10)).toBe(10);
});

test('bodies that never end keep nobody else out: the largest sender makes room, and silence ends them all', async () => {
  const bodies = new BodyReader({ together: 16, share: 10, silence: 50 });
  // They hold 9 and 6 bytes, 15 of 16. The next body goes over that, and the larger one has to
  // give way; the smaller one ends after 50 ms of silence.
  const [large, small] = [readHalf(bodies, 18, home), readHalf(bodies, 12, elsewhere)];
  expect(await readAtOnce(bodies, 4, sender('c', 'away'))).toBe(4);
  expect(await large.outcome).toBe('noRoom');
  expect(await small.outcome).toBe('noRoom');
});

test('a body counts until what is made of it is done', async () => {
  const bodies = new BodyReader({ together: 16, share: 10, silence: 60_000 });
  const { request, finish } = startBody(8);
  finish();
  const work = Promise.withResolvers<void>();
  const isRead = Promise.withResolvers<void>();
  const first = bodies.read(request, 10, home, async () => {
    isRead.resolve();
    await work.promise;
  });
  // Only now are all 8 bytes held and past giving way. The next body would bring its sender to 12
  // with its first half, and is refused.
  await isRead.promise;
  expect(await readAtOnce(bodies, 8)).toBe('noRoom');
  work.resolve();
  await first;
  expect(await readAtOnce(bodies, 8)).toBe(8);
});

// An IPv4 address counts whole, even inside an IPv6 one. Of IPv6 the first four groups count, once
// `::` is filled up with zeros: `2001:db8::9` gets five of them, two of which remain.
test.each([
  ['::ffff:192.0.2.7', '192.0.2.7'],
  ['2001:db8:1:2:3:4:5:6', '2001:db8:1:2'],
  ['2001:db8:1:2::9', '2001:db8:1:2'],
  ['2001:db8::9', '2001:db8:0:0'],
  ['::1', '0:0:0:0'],
])('%s calls from the network %s', (address, network) => {
  expect(networkOf(address)).toBe(network);
});
