// How a review comes about: the server is sent everything, writes it, and sends the journal back. Only the latest run may touch
// what the card and the reveal show; one that took too long goes on by itself.
import { makeObservable, observableRef, runInAction } from 'mobx';
import { showFailure } from '#account/accountCalls.ts';
import { type ApiResult, NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import { toast } from '#core/ports.ts';
import { hasAiReview } from '#core/records/weekJournal.ts';
import type { Note } from '#core/schema/Note.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import type { Clock } from '#sync/run/Clock.ts';
import { RunStopped } from '#sync/run/SyncRun.ts';
import { type ReviewItem, toReviewItem } from './ReviewItem.ts';

/** Every wait rejects with `RunStopped` once somebody else has signed in. */
export interface ReviewServer {
  /** Sends all that the user has written. */
  upload(): Promise<unknown>;
  generate(firstDay: string): Promise<ApiResult>;
  restore(noteId: string): Promise<ApiResult>;
  /** Fetches the journals. */
  download(): Promise<unknown>;
  findNote(id: unknown): Note | null;
  /** On the device at once. Whether the server hears of it is left to chance. */
  markRead(note: Note): void;
}

interface ReviewFlowParts {
  clock: Clock;
  /** Bound to the account of this moment. */
  connect: () => ReviewServer;
}

export interface RevealContent {
  /** null until it is written. */
  item: ReviewItem | null;
  isPreview: boolean;
  /** What the wait is for. */
  caption: string;
}

/** Milliseconds after which the user gets the page back. */
const TIME_LIMIT = 90_000;
/** Milliseconds that the server gives the AI service. */
const LONGEST_WRITING = 180_000;
const TIME_BETWEEN_LOOKS = 10_000;

/** One run at a time holds the card and the reveal. */
type Run = object;

export class ReviewFlow {
  /** What the card says while it waits; null when it doesn't. */
  busyText: string | null = null;
  reveal: RevealContent | null = null;
  readonly #parts: ReviewFlowParts;
  #latest: Run | null = null;
  #isLeft = false;

  constructor(parts: ReviewFlowParts) {
    makeObservable(this, { busyText: observableRef, reveal: observableRef });
    this.#parts = parts;
  }

  /** `journal`: that of the week, with the review that it has so far. */
  async generate(firstDay: string, journal: Pick<Note, '_id' | 'aiGeneratedAt'>): Promise<void> {
    if (this.busyText !== null) return;
    const { _id: journalId, aiGeneratedAt: previous } = journal;
    const run: Run = {};
    const busyText = 'AI 正在生成回顾…';
    this.#begin(run, busyText);
    this.#wait(run, '正在整理本周数据');

    let isAccepted = false;
    let isLate = false;
    const cancelTimer = this.#parts.clock.after(TIME_LIMIT, () => {
      isLate = true;
      if (isAccepted) return;
      this.#end(run);
      toast.error({ text1: '生成较慢，请稍后同步查看；请勿重复点击以免多扣次数' });
    });
    try {
      const server = this.#parts.connect();
      const isWritten = async () => (await fetchReview(server, journalId, previous, 1)) !== null;
      await server.upload();
      let noteId: unknown = journalId;
      // The answer to an earlier request may have been lost, and another review would cost one more.
      if (!(await isWritten())) {
        if (isLate) return;
        this.#changeCaption(run, 'AI 正在撰写回顾');
        const answer = await server.generate(firstDay);
        if (answer.success) noteId = (answer.data as { noteId?: unknown } | undefined)?.noteId;
        else if (!isUnanswered(answer) || !(await this.#willBeWritten(isWritten))) {
          if (!isLate) tellFailure(answer, '生成失败，请稍后重试');
          return;
        }
      }
      isAccepted = true;
      const almostThere = '马上就好';
      if (isLate && this.#latest === null) {
        this.#begin(run, busyText);
        if (this.reveal === null) this.#wait(run, almostThere);
      }
      this.#changeCaption(run, almostThere);
      const note = await fetchReview(server, noteId, previous);
      this.#play(run, note, server);
    } catch (error) {
      if (error instanceof RunStopped) return;
      if (isAccepted) tellReviewIsElsewhere();
      else if (!isLate) tellFailure(error, '生成失败，请稍后重试');
    } finally {
      cancelTimer();
      this.#end(run);
    }
  }

  /** A proxy may give up long before the server does, which goes on writing. */
  async #willBeWritten(isWritten: () => Promise<boolean>): Promise<boolean> {
    const { clock } = this.#parts;
    const end = clock.now() + LONGEST_WRITING;
    while (!(await isWritten())) {
      if (clock.now() >= end) return false;
      await new Promise<void>((resolve) => void clock.after(TIME_BETWEEN_LOOKS, resolve));
    }
    return true;
  }

  async restore(noteId: string): Promise<void> {
    if (this.busyText !== null) return;
    const run: Run = {};
    this.#begin(run, '正在恢复上一版…');
    try {
      const server = this.#parts.connect();
      const answer = await server.restore(noteId);
      if (!answer.success) {
        tellFailure(answer, '恢复失败，请稍后重试');
        return;
      }
      await server.download();
      toast.success({ text1: '已恢复上一版回顾' });
    } catch (error) {
      if (!(error instanceof RunStopped)) tellFailure(error, '恢复失败，请稍后重试');
    } finally {
      this.#end(run);
    }
  }

  replay(note: Note): void {
    if (!note.aiHasRead) this.#parts.connect().markRead(note);
    this.open(toReviewItem(note));
  }

  open(item: ReviewItem, isPreview = false): void {
    this.#show({ item, isPreview, caption: '' });
  }

  /** A run goes on without the reveal. */
  close(): void {
    this.#show(null);
  }

  /** The page is gone: what still runs ends with its message alone. */
  leave(): void {
    this.#isLeft = true;
    this.close();
  }

  #begin(run: Run, busyText: string): void {
    this.#latest = run;
    runInAction(() => {
      this.busyText = busyText;
    });
  }

  /** A reveal that still waits has nothing more to wait for. */
  #end(run: Run): void {
    if (this.#latest !== run) return;
    this.#latest = null;
    runInAction(() => {
      this.busyText = null;
    });
    if (this.reveal?.item === null) this.close();
  }

  #wait(run: Run, caption: string): void {
    if (this.#latest === run && !this.#isLeft) this.#show({ item: null, isPreview: false, caption });
  }

  /** Unless the user has closed the reveal, or watches something else in it. */
  #changeCaption(run: Run, caption: string): void {
    if (this.reveal?.item === null) this.#wait(run, caption);
  }

  /** A user who has closed the reveal finds the review on the card, still unread. */
  #play(run: Run, note: Note | null, server: ReviewServer): void {
    // A later run waits for the same review, and tells of it.
    if (this.#latest !== run) return;
    if (!note) {
      tellReviewIsElsewhere();
      return;
    }
    if (this.reveal?.item === null) {
      server.markRead(note);
      this.open(toReviewItem(note));
    }
    toast.success({ text1: 'AI 周记已生成' });
  }

  #show(reveal: RevealContent | null): void {
    runInAction(() => {
      this.reveal = reveal;
    });
  }
}

/** What the user writes meanwhile may hold up the journal the first time. */
async function fetchReview(
  server: ReviewServer,
  noteId: unknown,
  previous: Date | null,
  attempts = 2,
): Promise<Note | null> {
  for (let attempt = 0; attempt < attempts; attempt++) {
    await server.download();
    const note = server.findNote(noteId);
    const isNew = note?.aiGeneratedAt?.getTime() !== previous?.getTime();
    if (hasAiReview(note) && isNew) return note;
  }
  return null;
}

const tellReviewIsElsewhere = () => toast.success({ text1: '回顾已生成，请稍后同步查看' });

/** Nobody knows whether the server has heard of the request. */
const isUnanswered = ({ errCode, status }: Pick<ApiResult, 'errCode' | 'status'>): boolean =>
  errCode === NETWORK_FAILURE && status === undefined;

/** Once: of a refusal, the server client has told the user. */
function tellFailure(failure: unknown, otherwise: string): void {
  const result =
    failure instanceof NetworkError
      ? { errCode: failure.errorCode, status: failure.status }
      : (failure as ApiResult);
  if (isUnanswered(result)) {
    toast.error({ text1: '网络异常，请稍后重试' });
  } else if (failure instanceof Error) {
    toast.error({ text1: failure.message || otherwise });
  } else {
    showFailure(failure as ApiResult, otherwise);
  }
}
