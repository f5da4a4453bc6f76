/*
 * Sends long answers through small memory limits and checks who is refused, what frees room again,
 * and that the bytes arrive whole. `send` gives null where the reader's share is used up;
 * otherwise its Response holds room until it is read, cancelled or broken off. No request is made:
 * the tests play the reader by reading the body, or by leaving it alone.
 */
import { expect, test, vi } from 'vitest';
import type { Sender } from './Sender.ts';
import { UnreadAnswers } from './UnreadAnswers.ts';

const [home, away, elsewhere] = ['home', 'away', 'elsewhere'].map((network): Sender => ({
  account: null,
  network,
}));
/**
 * Several pieces long. The pattern repeats every 251 bytes, which doesn't divide the size of a
 * piece, so a piece left out or sent twice would show in a comparison.
 */
const LONG = Uint8Array.from({ length: 300_000 }, (_, index) => index % 251);

const answerTo = (answers: UnreadAnswers, reader = home!) => answers.send(new Response(LONG), reader);

/** Its source fails after the first part. */
const broken = () => {
  const parts = [LONG];
  // With a mark of 0 a part is made when somebody reads: `send` gets the first and returns, and
  // the error meets the reader of its Response.
  const pull = (controller: ReadableStreamDefaultController) =>
    parts.length > 0 ? controller.enqueue(parts.pop()) : controller.error(new Error('broken'));
  return new Response(new ReadableStream({ pull }, { highWaterMark: 0 }));
};

test('who leaves long answers unread gets no more of them until one is read or given up', async () => {
  const answers = new UnreadAnswers({ together: 9_000_000, share: 1_200_000 });
  // Each counts 500,000 bytes: its own 300,000 and the 200,000 of `LEAST`. Two fit into a share of
  // 1,200,000, a third would make 1,500,000.
  const [first, second] = [await answerTo(answers), await answerTo(answers)];
  expect([await answerTo(answers), await answerTo(answers, away)]).toEqual([null, expect.any(Response)]);
  // The header has to be set by hand: a Response made from a string has none, and without it any
  // answer counts as long.
  const short = new Response('short', { headers: { 'Content-Length': '5' } });
  expect(await answers.send(short, home!)).toBe(short);

  expect(Buffer.from(await first!.arrayBuffer()).equals(LONG)).toBe(true);
  const third = await answerTo(answers);
  expect([third, await answerTo(answers)]).toEqual([expect.any(Response), null]);
  await second!.body!.cancel();
  expect(await answerTo(answers)).toBeInstanceOf(Response);
});

test('an answer above the share arrives when nothing else waits', async () => {
  const answers = new UnreadAnswers({ together: 9_000_000, share: 100_000 });
  const only = await answerTo(answers);
  expect(await answerTo(answers)).toBeNull();
  expect((await only!.bytes()).length).toBe(LONG.length);
});

test('an answer that breaks off leaves its room to the next', async () => {
  const answers = new UnreadAnswers({ together: 9_000_000, share: 600_000 });
  const noteFault = vi.fn();
  // The share holds one answer of 500,000. If a broken one kept its room, the second round would
  // get null.
  for (let times = 0; times < 3; times += 1) {
    await expect((await answers.send(broken(), home!, noteFault))!.bytes()).rejects.toThrow('broken');
  }
  expect(noteFault).toHaveBeenCalledTimes(3);
});

test('many readers get their pieces one after another, so that nobody else waits for all of them', async () => {
  const answers = new UnreadAnswers();
  let [reading, most] = [0, 0];
  const slow = () => {
    let partsLeft = 3;
    const pull = async (controller: ReadableStreamDefaultController) => {
      most = Math.max(most, (reading += 1));
      await new Promise(setImmediate);
      reading -= 1;
      if (partsLeft-- > 0) controller.enqueue(LONG);
      else controller.close();
    };
    return new Response(new ReadableStream({ pull }, { highWaterMark: 0 }));
  };
  const sent: Response[] = [];
  // One after another, because `send` reads the first part outside of any turn. Sent together,
  // these reads would overlap and raise `most` above 1.
  for (let readers = 0; readers < 20; readers += 1) sent.push((await answers.send(slow(), home!))!);
  const read = await Promise.all(sent.map((answer) => answer.bytes()));
  expect(read.every(({ length }) => length === 3 * LONG.length)).toBe(true);
  expect(most).toBe(1);
});

test('where all readers together leave too much, the one with the most makes room', async () => {
  const answers = new UnreadAnswers({ together: 1_600_000, share: 1_200_000 });
  const unread = [await answerTo(answers), await answerTo(answers)];
  const honest = await answerTo(answers, away);
  // 1,500,000 bytes wait by now, a million of them for "home". Another answer goes beyond
  // 1,600,000, so one of the two at "home" is ended.
  expect(await answerTo(answers, elsewhere)).toBeInstanceOf(Response);
  expect((await honest!.bytes()).length).toBe(LONG.length);
  // An ended answer neither closes nor fails, so reading it would never finish. The timer wins
  // that race with undefined.
  const isOver = unread.map((answer) =>
    Promise.race([answer!.bytes(), new Promise((end) => setTimeout(end, 50))]),
  );
  expect(await Promise.all(isOver)).toContain(undefined);
});
