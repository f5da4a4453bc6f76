import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { createDiaryDoc, createNoteDoc } from '#core/records/journalDocs.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { Note } from '#core/schema/Note.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { schema } from '#core/schema/schema.ts';
import { buildWeekFilmItems, countWeek } from '#journal/review/buildWeekFilmItems.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { serializeBySchema } from '#sync/records/serializeBySchema.ts';
import type { SyncedRecord } from '#sync/records/SyncedRecord.ts';
import { addDeleteDateToRecurringTaskDateRecord } from '#tasks/recurring/dateRecords.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { Backend } from '../Backend.ts';
import { createServer, type Server } from '../createServer.ts';
import { MEMBER_STATUS } from '../lists/SharedLists.ts';
import type { LogEntry } from '../log.ts';
import { newRecord } from '../storage/newRecord.ts';
import type { WireRecord } from '../storage/RecordStore.ts';
import { type AiStandIn, startAiStandIn } from '../testing/startAiStandIn.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';
import { connectAiService } from './connectAiService.ts';

const MONDAY = '2025-03-03';
const JOURNAL = 'a'.repeat(24);

let standIn: AiStandIn;
let server: Server;
let phone: SyncClient;
let logged: LogEntry[];
/** Milliseconds that the service has for an answer. */
let timeLimit: number;

beforeAll(async () => {
  standIn = await startAiStandIn();
});
afterAll(() => standIn.stop());

/**
 * The extra fields come last, so they can replace any other, the id and createdAt too. The second
 * orders versions of one journal: 30 is newer than 20.
 */
const note = (second: number, more: object = {}): WireRecord => ({
  ...newRecord(Note, { _id: JOURNAL, title: '03.03~03.09', content: '', rating: 5 }),
  startDate: `${MONDAY}T00:00:00.000Z`,
  startDateString: MONDAY,
  createdAt: at(0),
  updatedAt: at(second),
  ...more,
});

const generate = (client = phone, periodKey = MONDAY) =>
  client.call('review/generate', { periodType: 'week', periodKey, lang: 'zh' });
/**
 * Undefined after a success, so a list of these shows at which call the refusals begin.
 */
const complaint = async () => (await generate()).message;
const journal = () => server.backend.records.get('Note', JOURNAL)!;
const summary = () => (journal().aiSummary as { body?: string }).body;

beforeEach(async () => {
  standIn.behave();
  logged = [];
  timeLimit = 60_000;
  server = createServer({
    dataFolder: ':memory:',
    log: (entry) => logged.push(entry),
    // Connects anew for each question, because connectAiService takes the limit as a value: a test
    // that sets 50 once the server exists would otherwise still wait 60,000 ms.
    askAi: (...question) => connectAiService(standIn.service, timeLimit)(...question),
  });
  phone = new SyncClient(server, server.backend.accounts.create());
  await phone.upload('Note', note(0));
  // Without a record in the week the server refuses to write a review.
  await phone.upload('TaskV1', task('b'.repeat(24), 0, { title: '复查牙齿', time: at(0), status: 2 }));
});

test('a review and what the user writes meanwhile both reach every device', async () => {
  // Has downloaded nothing when it uploads, so its version of the journal knows nothing of the
  // review and must not wipe it out.
  const tablet = new SyncClient(server, phone.userId);
  standIn.behave({ delay: 50 });
  const answer = generate();
  // Once the question has arrived, its answer is 50 ms away, and the phone's upload falls in
  // between. Without this wait the upload could come before the question was put together.
  await vi.waitFor(() => expect(standIn.questions.at(-1)).toContain('复查牙齿：完成 1/1'));
  await phone.upload('Note', note(20, { content: '牙不疼了' }));
  expect((await answer).data).toEqual({ noteId: JOURNAL });
  // Typed before the review came down.
  await tablet.upload('Note', note(30, { content: '牙不疼了，真好' }));
  await Promise.all([phone.download(), tablet.download()]);
  for (const device of [phone, tablet]) {
    expect(device.get('Note', JOURNAL)).toMatchObject({
      content: '牙不疼了，真好',
      aiStatus: 2,
      aiHasRead: false,
      aiHasPreviousVersion: false,
      aiGenerateCount: 1,
      aiStats: { taskTotal: 1, taskCompleted: 1, diaryCount: 0 },
      aiHighlights: ['编造的高光一', '编造的高光二'],
    });
  }
});

test('three reviews a week; the one before the last comes back once, as it was', async () => {
  await generate();
  await phone.call('review/read', { noteId: JOURNAL });
  const first = journal();
  await generate();
  expect(journal()).toMatchObject({ aiHasRead: false, aiHasPreviousVersion: true });
  expect(summary()).not.toBe((first.aiSummary as { body: string }).body);

  const restore = () => phone.call('review/restore', { noteId: JOURNAL });
  expect((await restore()).statusCode).toBe('10000');
  const { serverUpdatedAt, ...restored } = journal();
  // Everything is as it was before the second review, the read mark included, but the count stays
  // at 2: restoring gives no attempt back.
  expect({ ...restored, serverUpdatedAt: first.serverUpdatedAt }).toEqual({ ...first, aiGenerateCount: 2 });
  expect(serverUpdatedAt).not.toBe(first.serverUpdatedAt);
  expect(await restore()).toMatchObject({ message: '没有可以恢复的上一版回顾' });

  // The third and last of the week; the next call is refused and leaves the count at 3.
  await generate();
  expect(await generate()).toMatchObject({ message: '本周 AI 生成次数已用完（3 次）' });
  expect(journal().aiGenerateCount).toBe(3);
  const earlier = () => server.backend.database.prepare('SELECT * FROM earlierReviews').all().length;
  // Two reviews have been replaced by now, yet one row is kept. It goes when the account goes.
  expect(earlier()).toBe(1);
  server.backend.accounts.remove(phone.userId);
  expect(earlier()).toBe(0);
});

test('of a week with two journals, the review knows both', async () => {
  await phone.upload('Note', note(1, { content: '牙不疼了' }));
  await phone.upload('Note', note(1, { _id: 'c'.repeat(24), content: '会骑车了', createdAt: at(1) }));
  expect((await generate()).data).toEqual({ noteId: JOURNAL });
  // The s flag lets the dot run over line breaks between the two texts.
  expect(standIn.questions.at(-1)).toMatch(/牙不疼了.*会骑车了/s);
});

test('who asks twice gets one review', async () => {
  standIn.behave({ delay: 50 });
  // Both calls are under way during the 50 ms, so the second must share the first one's review
  // instead of using up another attempt.
  const answers = await Promise.all([generate(), generate()]);
  expect(answers.map(({ data }) => data)).toEqual([{ noteId: JOURNAL }, { noteId: JOURNAL }]);
  expect(journal().aiGenerateCount).toBe(1);
});

test('an account gets ten reviews a day, and what the service refuses is none of them', async () => {
  standIn.behave({ status: 500 });
  await generate();
  standIn.behave();
  // Eleven different weeks, so that the limit of three a week doesn't interfere. Date.UTC carries
  // days over into later months: for week 10 it gets 77 April, which is 16 June.
  const weeks = Array.from({ length: 11 }, (_, week) => new Date(Date.UTC(2025, 3, 7 + 7 * week)));
  const answers: (string | undefined)[] = [];
  for (const monday of weeks) {
    const startDateString = monday.toISOString().slice(0, 10);
    await phone.upload('Note', note(0, { _id: server.backend.newId(), startDateString }));
    const dueThen = task(server.backend.newId(), 0, { dateOnly: startDateString });
    await phone.upload('TaskV1', dueThen);
    answers.push((await generate(phone, startDateString)).message);
  }
  // If the failed call at the start had counted, the tenth of these would already be refused.
  expect(answers).toEqual([...Array(10).fill(undefined), '今天的 AI 生成次数已用完（10 次）']);
});

test('what was asked counts for the whole server, also without a review and after a restart', async () => {
  const { accounts, database, world } = server.backend;
  world.reviewsPerDay = 4;
  standIn.behave({ says: '好的！' });
  const usedUp = '今天服务器的 AI 生成次数已用完，请明天再试';
  // This account is still a visitor and has half of 4: two questions are asked, and the third is
  // refused. They count although no review came of them.
  expect([await complaint(), await complaint(), await complaint()]).toEqual([USELESS, USELESS, usedUp]);
  // Visitors have half of it.
  accounts.bind(phone.userId, { kind: 'phone', value: '1' }, {});
  // With a phone bound, the account has all 4. Two are spent, so two more get through.
  expect([await complaint(), await complaint(), await complaint()]).toEqual([USELESS, USELESS, usedUp]);

  const week = { account: phone.userId, firstDay: MONDAY, timezone: '', language: 'zh' } as const;
  // A second backend on the same database stands for the restart: it knows the count only if that
  // was stored.
  const restarted = new Backend({ database, isNew: false }, world);
  expect((await restarted.reviews.generate(week)).body.message).toBe(usedUp);
});

test('a review knows only what its account may see', async () => {
  const { backend } = server;
  const friend = new SyncClient(server, backend.accounts.create());
  const list = backend.lists.create(friend.userId, '旅行');
  backend.lists.setStatus(list, phone.userId, MEMBER_STATUS.JOINED);
  const shared = task('d'.repeat(24), 0, { title: '订票', time: at(0), categoryId: list });
  await phone.upload('TaskV1', shared);
  await friend.upload('TaskV1', task('e'.repeat(24), 0, { title: '朋友的秘密', time: at(0), status: 9 }));
  const days = { startDate: at(0), repeat: RepeatType.Daily, version: 2 };
  // The phone's own rule names the friend's private task. The server looks up that task by id
  // alone, so it has to check who may see it before its title gets into the question.
  const rule = { _id: 'f'.repeat(24), task: 'e'.repeat(24), ...days, updatedAt: at(0), createdAt: at(0) };
  await phone.upload('RecurringTaskV1', newRecord(RecurringTask, rule));
  await generate();
  expect(standIn.questions.at(-1)).toContain('订票');
  expect(standIn.questions.at(-1)).not.toContain('秘密');

  // The phone's account made this task, but it lies in the list. Being its maker must not be
  // enough after leaving, or the friend's later changes would show.
  backend.lists.setStatus(list, phone.userId, MEMBER_STATUS.LEFT);
  await friend.upload('TaskV1', { ...shared, title: '订票，不带他', updatedAt: at(9) });
  await generate();
  // Shows that the account's own records still arrive, so the missing title below isn't due to an
  // empty question.
  expect(standIn.questions.at(-1)).toContain('复查牙齿');
  expect(standIn.questions.at(-1)).not.toContain('订票');
});

/**
 * Said for a failing service and for one that is too late; the reason in the log tells them apart.
 */
const UNREACHABLE = '暂时连接不上 AI 服务，请稍后重试';
const USELESS = 'AI 没有写出可用的回顾，请重试';

describe('what goes wrong is said, and changes nothing', () => {
  test.each([
    ['an error', () => standIn.behave({ status: 500 }), UNREACHABLE, 'status 500'],
    [
      'no answer',
      () => {
        standIn.behave({ delay: Infinity });
        timeLimit = 50;
      },
      UNREACHABLE,
      'TimeoutError',
    ],
    ['no quota', () => standIn.behave({ status: 429 }), 'AI 服务的用量已用完，请稍后重试', 'status 429'],
    ['nonsense', () => standIn.behave({ says: '好的！' }), USELESS, 'no review in the answer'],
    ['no end', () => standIn.behave({ says: 'x'.repeat(1_100_000) }), USELESS, 'more than 1 MB'],
    [
      'a stop of the server',
      () => {
        standIn.behave({ delay: Infinity });
        // Stops the waiting after 20 ms, long before the limit of 60,000, so the reason is
        // AbortError and not TimeoutError.
        setTimeout(() => server.endWaiting(), 20);
      },
      UNREACHABLE,
      'AbortError',
    ],
  ])('%s', async (_, goWrong, message, reason) => {
    const before = journal();
    goWrong();
    expect(await generate()).toMatchObject({ statusCode: '10001', message });
    // The whole record is compared: a failure may touch neither the count nor an earlier review.
    expect(journal()).toEqual(before);
    const entry = logged.find(({ event }) => event === 'review');
    expect(entry).toMatchObject({ reason });
    // Neither the title of the user's task nor the service's key may get into the log.
    expect(JSON.stringify(logged)).not.toMatch(/复查牙齿|stand-in-key/);
  });

  test('no service, no records, no journal, and one of somebody else', async () => {
    const stranger = new SyncClient(server, server.backend.accounts.create());
    const messages = [await generate(phone, '2025-04-07'), await generate(stranger)];
    for (const call of ['review/read', 'review/restore']) {
      messages.push(await stranger.call(call, { noteId: JOURNAL }));
    }
    // One set for all four replies: somebody else's journal gets the same words as a missing one,
    // so a stranger can't find out that it exists.
    expect(new Set(messages.map(({ message }) => message))).toEqual(
      new Set(['没有找到这一周的周记，请同步后重试']),
    );
    await stranger.upload('Note', note(0, { _id: 'c'.repeat(24), content: '只有感想' }));
    expect(await generate(stranger)).toMatchObject({ message: expect.stringContaining('本周还没有记录') });

    const plain = createServer({ dataFolder: ':memory:' });
    const owner = new SyncClient(plain, plain.backend.accounts.create());
    // This account has no journal either, so the missing service is reported first.
    expect(await generate(owner)).toMatchObject({ message: '服务器没有接入 AI 服务，无法生成回顾' });
  });
});

describe('the server counts a week as the device does', () => {
  const engine = setUpTasks('2025-03-03 08:00');
  const zoneHere = process.env.TZ;

  // New York changes to summer time on 9 March 2025, which makes the last day of this week 23
  // hours long. Chatham is 13:45 ahead of UTC in that week.
  test.each(['Asia/Shanghai', 'America/New_York', 'Pacific/Chatham'])('in %s', async (timezone) => {
    // Made in another zone than the one it is counted in: 23:30 in Tokyo is 22:30 in Shanghai and
    // 09:30 in New York, but 04:15 of the next day in Chatham.
    process.env.TZ = 'Asia/Tokyo';
    const late = addSeries('2025-03-03 23:30', { repeat: RepeatType.Daily }, { title: '晚归' });
    process.env.TZ = timezone;
    const daily = addSeries('2025-03-03', { repeat: RepeatType.Daily }, { title: '喝水' });
    const { realm, user } = engine;
    runWrite(() => {
      addDeleteDateToRecurringTaskDateRecord(daily.rule, new Date(2025, 2, 8));
      updateRecurringTaskDoc(late.rule, { finishBeforeDateOnly: '2025-03-09' });
      // The last minute of the week and the first of the next one: a border drawn in the wrong
      // zone would change the count.
      addTask('2025-03-09 23:59', { status: 2 });
      addTask('2025-03-10 00:00', { status: 2 });
      addTask('2025-03-09', { status: 3 });
      const createdBy = user;
      const date = new Date(2025, 2, 9);
      // The empty entry must not count, which is why diaryCount is 1 below.
      for (const content of ['晴', ''])
        createDiaryDoc({ _id: newObjectId(), content, date, dateString: '2025-03-09', createdBy });
      const journal = { title: '', content: '', rating: 5, startDate: date, startDateString: MONDAY };
      createNoteDoc({ _id: newObjectId(), ...journal, createdBy });
    });
    // Has to run while the process is still in the device's zone, since the app's code works out
    // its days there.
    const counted = countWeek(buildWeekFilmItems(realm, user, MONDAY));
    for (const model of schema.filter(({ props }) => 'createdBy' in props)) {
      for (const record of realm.objects(model).items as unknown as SyncedRecord[]) {
        server.backend.records.put(model.modelName, serializeBySchema(record, model, realm) as WireRecord);
      }
    }
    // Set before the server counts, so that it must take the device's zone from the week and can't
    // find it in the process.
    process.env.TZ = zoneHere;

    const week = { account: user._id, firstDay: MONDAY, timezone, language: 'zh' as const };
    const { body } = await server.backend.reviews.generate(week);
    const { noteId } = body.data as { noteId: string };
    expect(server.backend.records.get('Note', noteId)!.aiStats).toEqual(counted);
    // Equal numbers would prove little if both sides had found nothing.
    expect(counted.taskTotal).toBeGreaterThan(12);
    expect(counted.taskCompleted).toBeGreaterThan(1);
    expect(counted.diaryCount).toBe(1);
  });
});
