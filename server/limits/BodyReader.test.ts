import { expect, test } from 'vitest';
import { BodyReader } from './BodyReader.ts';

/** Comes in two halves, the second when `finish` is called. */
function startBody(size: number) {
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
  const request = new Request('http://localhost', { method: 'POST', body, duplex: 'half' } as RequestInit);
  return { request, finish };
}

const sender = (account: string | null, address: string) => ({ account, address });

test('bodies have a limit each, a share for each sender, and one together, which leave room again for the next', async () => {
  const bodies = new BodyReader({ together: 16, share: 10 });
  const readAtOnce = async (size: number, from = sender('a', 'home'), limit = 10) => {
    const { request, finish } = startBody(size);
    finish();
    const content = await bodies.read(request, limit, from);
    return typeof content === 'string' ? content : content.length;
  };
  const [home, elsewhere] = [sender('a', 'home'), sender('b', 'elsewhere')];
  expect([await readAtOnce(8, home, 8), await readAtOnce(8, home, 7)]).toEqual([8, 'tooLarge']);

  const slow = startBody(8);
  const slowOne = bodies.read(slow.request, 10, home);
  // Neither another address nor another account helps the sender.
  for (const other of [home, sender('a', 'away'), sender('b', 'home'), sender(null, 'home')]) {
    expect([await readAtOnce(6, other), await readAtOnce(8, other)]).toEqual([6, 'noRoom']);
  }
  expect(await readAtOnce(10, elsewhere)).toBe(10);

  const slower = startBody(8);
  const slowerOne = bodies.read(slower.request, 10, elsewhere);
  expect(await readAtOnce(10, sender('c', 'away'))).toBe('noRoom');
  for (const { finish } of [slow, slower]) finish();
  expect([await slowOne, await slowerOne]).toMatchObject([{ length: 8 }, { length: 8 }]);
  expect(await readAtOnce(10)).toBe(10);
});
