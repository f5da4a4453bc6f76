/*
 * Drives ReviewFlow against a server and a clock made by hand, so that ninety seconds pass at once
 * and each answer comes when a test says so. A test starts a run with begin, then moves it on with
 * answer and passTime, and compares what the user was told, what was asked of the server and which
 * timers remain. These records are module variables that beforeEach renews, so tests must run one
 * after another. The helpers settle before they return, so expectations see the finished step.
 */
import { beforeEach, expect, test } from 'vitest';
import { type ApiResult, NETWORK_FAILURE, noAnswer } from '#core/api/ApiResult.ts';
import { toast } from '#core/ports.ts';
import type { Note } from '#core/schema/Note.ts';
import { RunStopped } from '#sync/run/SyncRun.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { ReviewFlow, type ReviewServer } from './ReviewFlow.ts';

const SECOND = 1000;
/**
 * Holds just the fields that these tests need, hence the cast. Reviews made here share one _id and
 * differ in aiGeneratedAt, by which the flow tells a new one from an old one.
 */
const reviewOf = (aiGeneratedAt: Date) =>
  ({
    _id: 'a'.repeat(24),
    startDate: new Date(2025, 2, 3),
    startDateString: '2025-03-03',
    aiStatus: 2,
    aiGeneratedAt,
    aiSummary: { body: '忙而不乱' },
    aiHighlights: [],
    aiStats: {},
  }) as unknown as Note;
const written = reviewOf(new Date(2025, 2, 8));
const accepted: ApiResult = { success: true, data: { noteId: written._id }, sysTime: 0 };

let said: string[];
/**
 * Holds generate, restore and read in order; uploads and downloads are not recorded.
 */
let asked: string[];
let timers: { at: number; callback: () => void }[];
let now: number;
/** The server has written the review, whoever hears of it. */
let isWritten: boolean;
/** What the downloads after that bring. */
let notes: (Note | null)[];
let upload: () => Promise<unknown>;
let download: () => Promise<unknown>;
/** One for each request. */
let answers: PromiseWithResolvers<ApiResult>[];

// The three kinds of toast go into one list, so tests check the words and their order, not the
// kind.
beforeEach(() => {
  [said, asked, timers, now, notes, answers] = [[], [], [], 0, [written], []];
  isWritten = false;
  upload = () => Promise.resolve();
  download = () => Promise.resolve();
  const say = ({ text1 = '' }) => void said.push(text1);
  toast.fill({ error: say, success: say, info: say });
});

/**
 * Stays pending until a test settles the promise, which is how a test holds a run in the middle of
 * its request.
 */
const request = (name: string) => {
  asked.push(name);
  const answer = Promise.withResolvers<ApiResult>();
  answers.push(answer);
  return answer.promise;
};
/**
 * upload and download are looked up at the call, so a test can replace them while a run is under
 * way.
 */
const server: ReviewServer = {
  upload: () => upload(),
  generate: () => request('generate'),
  restore: () => request('restore'),
  download: () => download(),
  // Takes the notes in order and repeats the last one for good: [null, written] gives null once,
  // then written.
  findNote() {
    if (!isWritten) return null;
    return notes.length > 1 ? notes.shift()! : notes[0]!;
  },
  markRead: () => void asked.push('read'),
};

const newFlow = () =>
  new ReviewFlow({
    connect: () => server,
    clock: {
      now: () => now,
      after(milliseconds, callback) {
        const timer = { at: now + milliseconds, callback };
        timers.push(timer);
        // Cancelling removes the timer, so an empty list at the end of a test shows that the run
        // left none behind.
        return () => void (timers = timers.filter((other) => other !== timer));
      },
    },
  });

/** Lets everything happen that needs no more time. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

/**
 * Due timers leave the list before their callbacks run. A callback that sets another timer thus
 * adds it to the new list, where it waits for a later step.
 */
async function passTime(seconds: number): Promise<void> {
  now += seconds * SECOND;
  const due = timers.filter(({ at }) => at <= now);
  timers = timers.filter(({ at }) => at > now);
  for (const { callback } of due) callback();
  await settle();
}

/**
 * generate is not awaited, as it ends only after an answer that the test has yet to give. Settling
 * takes the run through upload and first look, up to its request.
 */
async function begin(flow: ReviewFlow, previous: Date | null = null): Promise<void> {
  void flow.generate('2025-03-03', { _id: written._id, aiGeneratedAt: previous });
  await settle();
}

/**
 * By default the newest request is answered; 0 and 1 pick one by its order when two are open. A
 * failure leaves isWritten as it was.
 */
async function answer(result: ApiResult, place = -1): Promise<void> {
  isWritten ||= result.success;
  answers.at(place)!.resolve(result);
  await settle();
}

const isIdle = ({ busyText, reveal }: ReviewFlow) => busyText === null && reveal === null;

test('a review plays as soon as it arrives, with the second download if need be', async () => {
  notes = [null, written];
  const flow = newFlow();
  await begin(flow);
  expect(flow).toMatchObject({
    busyText: 'AI 正在生成回顾…',
    reveal: { item: null, caption: 'AI 正在撰写回顾' },
  });
  // A second press during a run must do nothing: "generate" appears just once below.
  await begin(flow);
  await answer(accepted);
  expect(flow).toMatchObject({ busyText: null, reveal: { item: { summary: { body: '忙而不乱' } } } });
  expect([asked, said, timers]).toEqual([['generate', 'read'], ['AI 周记已生成'], []]);
});

test('the review from before is never taken for the new one', async () => {
  const previous = new Date(2025, 2, 7);
  // The old review is a copy of the date, so the flow has to compare times, not objects. It uses
  // up the first download; the second brings the new one.
  notes = [reviewOf(new Date(previous)), written];
  const flow = newFlow();
  await begin(flow, previous);
  await answer(accepted);
  expect([flow.reveal?.item?._id, notes]).toEqual([written._id, [written]]);
});

test('a reveal that was closed stays closed, and the review unread', async () => {
  const flow = newFlow();
  await begin(flow);
  flow.close();
  expect(flow.busyText).not.toBeNull();
  await answer(accepted);
  expect(isIdle(flow)).toBe(true);
  expect([asked, said]).toEqual([['generate'], ['AI 周记已生成']]);
});

const SLOW = '生成较慢，请稍后同步查看；请勿重复点击以免多扣次数';

// Both runs pass the limit at 90 seconds and are answered at 95. The one whose page is open takes
// the card and reveal back; the one that left ends idle.
test('a review after 95 seconds opens the reveal again, unless the page has gone', async () => {
  const [flow, left] = [newFlow(), newFlow()];
  await begin(flow);
  await begin(left);
  await passTime(90);
  expect(said).toEqual([SLOW, SLOW]);
  expect(isIdle(flow)).toBe(true);
  left.leave();
  await passTime(5);
  await answer(accepted, 0);
  expect(flow.reveal?.item).not.toBeNull();
  await answer(accepted, 1);
  expect(isIdle(left)).toBe(true);
});

test('a run that took too long leaves the next one alone', async () => {
  const flow = newFlow();
  await begin(flow);
  await passTime(90);
  await begin(flow);
  // The late run finds its review while the second holds the card, so it must neither play it nor
  // tell of it.
  await answer(accepted, 0);
  expect(flow).toMatchObject({ busyText: 'AI 正在生成回顾…', reveal: { item: null } });
  await answer(accepted, 1);
  expect(flow).toMatchObject({ busyText: null, reveal: { item: {} } });
  expect(said).toEqual([SLOW, 'AI 周记已生成']);
});

test('nothing is asked for once the upload has taken too long', async () => {
  const sent = Promise.withResolvers<void>();
  upload = () => sent.promise;
  const flow = newFlow();
  await begin(flow);
  await passTime(90);
  sent.resolve();
  await settle();
  expect([asked, said, isIdle(flow)]).toEqual([[], [SLOW], true]);
});

const breakNetwork = () => {
  download = () => Promise.reject(new NetworkError('服务器异常', NETWORK_FAILURE));
};

// The answer is lost at 60 seconds. The flow looks at 60, 70 and 80, and finds the review on the
// third look, before the 90 second limit.
test('a review plays though a proxy gave up before it was written', async () => {
  const flow = newFlow();
  await begin(flow);
  await passTime(60);
  await answer(noAnswer());
  await passTime(10);
  expect(flow).toMatchObject({ busyText: 'AI 正在生成回顾…', reveal: { item: null } });
  isWritten = true;
  await passTime(10);
  expect(flow).toMatchObject({ busyText: null, reveal: { item: {} } });
  expect([asked, said, timers]).toEqual([['generate', 'read'], ['AI 周记已生成'], []]);
});

test('whoever asks again after a lost answer gets the review that is there, and spends no other', async () => {
  const flow = newFlow();
  await begin(flow);
  // The look that follows the lost answer fails too, which ends the run at once with the network
  // message.
  breakNetwork();
  await answer(noAnswer());
  download = () => Promise.resolve();
  isWritten = true;
  await begin(flow);
  expect(flow.reveal?.item).not.toBeNull();
  expect([asked, said]).toEqual([
    ['generate', 'read'],
    ['网络异常，请稍后重试', 'AI 周记已生成'],
  ]);
});

test('a review that never comes is waited for as long as the server may write it', async () => {
  const flow = newFlow();
  await begin(flow);
  await answer(noAnswer());
  // Nineteen steps reach 190 seconds. The last look falls at 180, so the final step shows that no
  // timer follows it.
  for (let seconds = 0; seconds <= 180; seconds += 10) await passTime(10);
  expect([asked, said, timers, isIdle(flow)]).toEqual([['generate'], [SLOW], [], true]);
});

/**
 * Has no errCode, so it counts as an answer and the flow doesn't wait for a review.
 */
const refusal = { success: false, sysTime: 0, statusCode: '10001', errMsg: '用完了', message: '用完了' };
test.each([
  ['a refusal, of which the client tells', () => answer(refusal), []],
  [
    'no network',
    () => {
      breakNetwork();
      return answer(noAnswer());
    },
    ['网络异常，请稍后重试'],
  ],
  ['a broken server', () => answer({ ...noAnswer('服务器繁忙'), status: 503 }), ['服务器繁忙']],
  ['another account', () => answers[0]!.reject(new RunStopped()), []],
  [
    'a review that does not arrive',
    () => {
      notes = [null];
      return answer(accepted);
    },
    ['回顾已生成，请稍后同步查看'],
  ],
])('%s gives the page back', async (_, end, messages) => {
  const flow = newFlow();
  await begin(flow);
  await end();
  // The rejected request returns nothing to await, so the run needs this extra turn to finish.
  await settle();
  expect([said, isIdle(flow)]).toEqual([messages, true]);
});

test('without a network nothing can be sent', async () => {
  upload = () => Promise.reject(new NetworkError('服务器异常', NETWORK_FAILURE));
  const flow = newFlow();
  await begin(flow);
  expect([asked, said, isIdle(flow)]).toEqual([[], ['网络异常，请稍后重试'], true]);
});

test('the version before comes back without a reveal', async () => {
  const flow = newFlow();
  void flow.restore(written._id);
  // Needs no settling: restore sets the text and sends its request before it first waits.
  expect(flow.busyText).toBe('正在恢复上一版…');
  await answer(accepted);
  expect([asked, said, isIdle(flow)]).toEqual([['restore'], ['已恢复上一版回顾'], true]);
});
