/*
 * Checks both limits of the reader with bodies that can be held half read while others come and
 * go.
 */
import { expect, test } from 'vitest';
import { BodyReader } from './BodyReader.ts';

/** Comes in two halves, the second when `finish` is called. */
function startBody(size: number) {
  let finish!: () => void;
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      controller.enqueue(new Uint8Array(size / 2));
      // The stream calls `start` while it is being constructed, so `finish` is set before it is
      // returned.
      finish = () => {
        controller.enqueue(new Uint8Array(size / 2));
        controller.close();
      };
    },
  });
  const request = new Request('http://localhost', { method: 'POST', body, duplex: 'half' } as RequestInit);
  return { request, finish };
}

test('bodies have a limit each and one together, which leaves room again for the next', async () => {
  const bodies = new BodyReader(10);
  const readAtOnce = async (size: number, limit = 10) => {
    const { request, finish } = startBody(size);
    finish();
    return (await bodies.read(request, limit))?.length;
  };
  // With a limit of 7, the first 4 bytes pass and the next 4 make 8, which is too many.
  expect([await readAtOnce(8, 8), await readAtOnce(8, 7)]).toEqual([8, undefined]);

  const slow = startBody(8);
  const slowOne = bodies.read(slow.request, 10);
  // The slow body holds 4 of the 10 bytes: 6 more just fit, 8 would make 12.
  expect([await readAtOnce(6), await readAtOnce(8)]).toEqual([6, undefined]);
  slow.finish();
  expect((await slowOne)?.length).toBe(8);
  // Fits only if every earlier read, refused ones too, gave back its bytes.
  expect(await readAtOnce(10)).toBe(10);
});
