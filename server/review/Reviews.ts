// Has the weekly reviews written, and keeps them in the journals of their weeks. A review never beats what the user writes
// meanwhile: the journal keeps its own time of change, and each device takes over the rest.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { countReviews, REVIEWS_PER_WEEK } from '#core/records/reviewAllowance.ts';
import { hasAiReview, type JournalEntry } from '#core/records/weekJournal.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { isReviewProperty, NOTE_AI_STATUS } from '#core/schema/Note.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import { refuse, type Reply, success } from '../reply.ts';
import { transaction } from '../storage/openDatabase.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import type { Properties } from '../sync/readRecord.ts';
import type { World } from '../World.ts';
import { AskedQuestions } from './AskedQuestions.ts';
import { composeQuestion, type Language } from './composeQuestion.ts';
import type { AiFailure } from './connectAiService.ts';
import { readReview, type Review } from './readReview.ts';
import { findJournals, readWeek, type Week, type WeekContents } from './readWeek.ts';

interface Tools {
  database: DatabaseSync;
  records: RecordStore;
  world: World;
}

interface ReviewRequest extends Week {
  language: Language;
}

const REVIEWS_PER_DAY = 10;
/** Of what the whole server has. Anybody can be many visitors, and users must not go without for them. */
const VISITORS_SHARE = 0.5;

const UNREACHABLE = '暂时连接不上 AI 服务，请稍后重试';
const MESSAGES: Record<AiFailure, string> = {
  unreachable: UNREACHABLE,
  late: UNREACHABLE,
  usedUp: 'AI 服务的用量已用完，请稍后重试',
  useless: 'AI 没有写出可用的回顾，请重试',
};

/** Nothing was written, and nothing is to be paid. */
const FREE: readonly AiFailure[] = ['unreachable', 'usedUp'];

const noJournal = () => refuse('没有找到这一周的周记，请同步后重试');

export class Reviews {
  readonly #tools: Tools;
  readonly #keepEarlier: StatementSync;
  readonly #takeEarlier: StatementSync;
  readonly #underWay = new Map<string, Promise<Reply>>();
  readonly #asked: AskedQuestions;
  readonly #stop = new AbortController();

  constructor(tools: Tools) {
    const { database } = tools;
    this.#tools = tools;
    this.#asked = new AskedQuestions(database);
    this.#keepEarlier = database.prepare(
      'INSERT OR REPLACE INTO earlierReviews (note, account, json) VALUES (?, ?, ?)',
    );
    this.#takeEarlier = database.prepare('DELETE FROM earlierReviews WHERE note = ? RETURNING json');
  }

  /** Who asks again for the same week waits for the same answer. */
  generate(request: ReviewRequest): Promise<Reply> {
    const key = `${request.account} ${request.firstDay}`;
    const present = this.#underWay.get(key);
    if (present) return present;
    const run = this.#generate(request).finally(() => this.#underWay.delete(key));
    this.#underWay.set(key, run);
    return run;
  }

  markRead(account: string, noteId: string): Reply {
    const note = this.#findNote(account, noteId);
    if (!note) return noJournal();
    if (note.aiHasRead !== true) this.#tools.records.put('Note', { ...note, aiHasRead: true });
    return success();
  }

  /** The whole review from before the last one. The count stays. */
  restore(account: string, noteId: string): Reply {
    const note = this.#findNote(account, noteId);
    if (!note) return noJournal();
    const row = this.#takeEarlier.get(noteId) as { json: string } | undefined;
    if (!row) return refuse('没有可以恢复的上一版回顾');
    const earlier = JSON.parse(row.json) as Partial<WireRecord>;
    const { aiGenerateCount } = note;
    this.#tools.records.put('Note', { ...note, ...earlier, aiGenerateCount, aiHasPreviousVersion: false });
    return success();
  }

  /** Whether there was one that the server has lost. It counts them, and the count never falls. */
  hasLost(account: string, noteId: string, count: number): boolean {
    const note = this.#findNote(account, noteId);
    return note !== null && countReviews(note) < count;
  }

  /** A review that a device still has. By making one up, users only lose one of their own. */
  bringBack(account: string, { _id, ...review }: Properties): void {
    const note = this.#findNote(account, _id as string);
    if (!note || countReviews(note) >= countReviews(review)) return;
    const own = Object.entries(review).filter(([name]) => isReviewProperty(name));
    this.#tools.records.put('Note', { ...note, ...Object.fromEntries(own), aiHasPreviousVersion: false });
  }

  /** Ends the runs that wait for an answer. */
  stop(): void {
    this.#stop.abort();
  }

  async #generate(request: ReviewRequest): Promise<Reply> {
    const { records, world } = this.#tools;
    const { askAi, clock, log } = world;
    if (!askAi) return refuse('服务器没有接入 AI 服务，无法生成回顾');

    const journals = findJournals(records, request);
    const [journal] = journals;
    if (!journal) return noJournal();
    if (countReviews(journal) >= REVIEWS_PER_WEEK) {
      return refuse(`本周 AI 生成次数已用完（${REVIEWS_PER_WEEK} 次）`);
    }
    const contents = readWeek(records, request);
    if (contents.tasks.length + contents.diaries.length === 0) {
      return refuse('本周还没有记录，添加任务或写篇日记后即可生成');
    }
    const started = clock();
    const usedUp = this.#findUsedUp(request.account, started);
    if (usedUp) return refuse(usedUp);

    const number = this.#asked.add(request.account, started);
    const words = journals.map(({ content }) => content).join('\n');
    const question = composeQuestion(contents, words, request.language);
    const answer = await askAi(question, this.#stop.signal);
    const review = 'text' in answer ? readReview(answer.text) : null;
    const noteId = review && this.#write(request, review, contents);
    const failure = 'failure' in answer ? answer.failure : 'useless';
    const reason = 'reason' in answer ? answer.reason : 'no review in the answer';
    log({ event: 'review', ms: clock() - started, ...(review ? {} : { failure, reason }) });
    if (noteId) return success({ noteId });
    if (!review && FREE.includes(failure)) this.#asked.remove(number);
    return review ? noJournal() : refuse(MESSAGES[failure]);
  }

  /** What the user is told when there is no other review today. */
  #findUsedUp(account: string, now: number): string | null {
    const { records, world } = this.#tools;
    const { own, all } = this.#asked.count(account, now);
    if (own >= REVIEWS_PER_DAY) return `今天的 AI 生成次数已用完（${REVIEWS_PER_DAY} 次）`;
    const isVisitor = records.get('User', account)?.isFormal === false;
    const most = world.reviewsPerDay * (isVisitor ? VISITORS_SHARE : 1);
    return all >= most ? '今天服务器的 AI 生成次数已用完，请明天再试' : null;
  }

  /** Into the journal as it is by now. null when the user has deleted it meanwhile. */
  #write(request: ReviewRequest, review: Review, contents: WeekContents): string | null {
    const { database, records, world } = this.#tools;
    return transaction(database, () => {
      const [journal] = findJournals(records, request);
      if (!journal) return null;
      const hasEarlier = hasAiReview(journal);
      if (hasEarlier) this.#keepEarlier.run(journal._id, request.account, JSON.stringify(reviewOf(journal)));
      const { opening, body, closing, highlights, mood } = review;
      records.put('Note', {
        ...journal,
        aiSummary: { opening, body, closing },
        aiHighlights: highlights,
        aiMood: mood,
        aiStatus: NOTE_AI_STATUS.READY,
        aiHasRead: false,
        aiGenerateCount: countReviews(journal) + 1,
        aiGeneratedAt: new Date(world.clock()).toISOString(),
        aiStats: countWeek(contents),
        aiHasPreviousVersion: hasEarlier,
      });
      return journal._id;
    });
  }

  #findNote(account: string, id: string): (WireRecord & JournalEntry) | null {
    const found = this.#tools.records.find('Note', id);
    const isOwn = found?.place.owner === account && !isDeleted(found.record.docStatus as number | null);
    return isOwn ? (found.record as WireRecord & JournalEntry) : null;
  }
}

const countWeek = ({ tasks, diaries }: WeekContents) => ({
  taskTotal: tasks.length,
  taskCompleted: tasks.filter(({ status }) => status === TaskStatus.Finished).length,
  diaryCount: diaries.length,
});

/** With its read mark. */
const reviewOf = (journal: WireRecord & JournalEntry) =>
  Object.fromEntries(
    Object.entries(journal).filter(([name]) => isReviewProperty(name) || name === 'aiHasRead'),
  );
