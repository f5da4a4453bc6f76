// Writes to the database past everything that usually stands before it, and shows when its listeners are called.
import { format } from 'date-fns';
import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { endOfDay } from '#core/dates/day.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import { messageOf, pause } from '#devtools/page/testRuns.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { BaseStore, type PageContext } from '#services/BaseStore.ts';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';

export interface WriteResult {
  /** Of the write since the page opened, or of the scenario. */
  id: number;
  /** Milliseconds. */
  duration: number;
  success: boolean;
  /**
   * The new task's id for a direct write; in the comparison just the second result gets one, and
   * that is `HANDLED`.
   */
  taskId?: string;
  error?: string;
}

interface Scenario {
  id: number;
  trigger: TestTask;
  /** Milliseconds that the listener gets. */
  patience: number;
  /** What the listener does; `attempt` keeps the message of a write that fails. */
  answer: (attempt: (write: () => void) => void) => void;
}

interface TestTask {
  title: string;
  detail: string;
  level: number;
}

/** What the titles begin with that a clean-up removes. */
const WRITE_TEST = '[直接写入测试]';
/** In place of a task's id, after a run without any error. */
export const HANDLED = '正确处理无错误';

/** The database refuses one write transaction inside another. */
export const isExpectedError = ({ error }: WriteResult): boolean =>
  error?.includes('write transaction') ?? false;

/**
 * Two experiments share this store. The direct writes run synchronously and leave `isRunning`
 * alone; the comparison holds it across its waits, and both refuse to start meanwhile. Failed
 * writes end up in results or toasts rather than being thrown.
 */
export class RealmWriteStore extends BaseStore {
  isRunning = false;
  writes: readonly WriteResult[] = [];
  comparison: readonly WriteResult[] = [];
  /**
   * One signal serves both scenarios and isn't renewed, so after `close` it stays aborted.
   */
  readonly #visit = new AbortController();
  #writeCount = 0;

  constructor(context: PageContext) {
    super(context);
    // An action ends at the first await, so the async comparison isn't listed and wraps its
    // changes in `runInAction`.
    makeObservable(this, {
      isRunning: observable,
      writes: observableRef,
      comparison: observableRef,
      testDirectRealmWrite: action,
      clearTestTasks: action,
    });
  }

  get testTasks() {
    // The comparison's titles begin differently, so its tasks are neither counted nor cleared with
    // these.
    return activeObjects(this.realm, Task).filtered('title BEGINSWITH $0', WRITE_TEST);
  }

  /** Ends what still waits or listens. */
  close(): void {
    this.#visit.abort();
  }

  /** All are started together; the database takes one transaction after the other. */
  testDirectRealmWrite(count = 5): void {
    if (this.#refuseSecondRun()) return;
    // `#writeTestTask` catches its own failure, so one failed write doesn't stop the rest. If 3
    // are asked for and none succeeds, the toast says 0 and 3.
    this.writes = Array.from({ length: count }, () => this.#writeTestTask());
    const successes = this.writes.filter(({ success }) => success).length;
    const text1 = '直接写入测试完成';
    if (successes === count) showToastSuccess({ text1, text2: `全部 ${count} 个任务创建成功!` });
    else showToastError({ text1, text2: `成功: ${successes}, 失败: ${count - successes}` });
  }

  /** Compares a listener that writes at once with one that first looks whether a transaction is open. */
  async testNestedWriteTransaction(): Promise<void> {
    if (this.#refuseSecondRun()) return;
    // Before the first await, so that a second press finds the flag set; the old results go at the
    // same time.
    runInAction(() => {
      this.isRunning = true;
      this.comparison = [];
    });
    // Awaited before the second starts: a listener still subscribed would also hear the other
    // scenario's trigger.
    const wrong = await this.#runScenario({
      id: 1,
      trigger: task('[错误用法触发] 触发任务', '这个任务用于触发错误的监听器', 0),
      patience: 100,
      answer: (attempt) =>
        attempt(() => this.#write(task('[错误用法] 监听器任务', '这是错误用法创建的任务', 1))),
    });
    const right = await this.#runScenario({
      id: 2,
      trigger: task('[正确用法触发] 触发任务', '这个任务用于触发正确的监听器', 0),
      patience: 200,
      answer: (attempt) => {
        const write = (title: string, detail: string) => attempt(() => this.#write(task(title, detail, 2)));
        // Inside an open transaction a write would be refused, so it waits for a timer, after the
        // listener has returned. `attempt` goes along, and its message counts if the write fails
        // within the 200 ms.
        if (this.realm.isInTransaction)
          setTimeout(() => write('[正确用法] 延迟任务', '这是正确用法创建的任务'));
        else write('[正确用法] 直接任务', '这是正确用法直接创建的任务');
      },
    });
    // After `close` there is no page to tell, so the results are dropped without a toast.
    if (this.#visit.signal.aborted) return;
    runInAction(() => {
      this.isRunning = false;
      this.comparison = [wrong, right.success ? { ...right, taskId: HANDLED } : right];
    });
    tellComparison(this.comparison);
  }

  /** Removes them from this device only. */
  clearTestTasks(): void {
    try {
      // One transaction for all of them. If it throws, `writes` keeps its rows, as the line that
      // empties it isn't reached.
      this.realm.write(() => this.realm.delete(this.testTasks));
      this.writes = [];
      showToastSuccess({ text1: '测试数据已清理' });
    } catch (error) {
      AppLogger.error('清理测试数据失败:', error);
      showToastError({ text1: '清理测试数据失败' });
    }
  }

  #refuseSecondRun(): boolean {
    if (this.isRunning) showToastError({ text1: '测试正在进行中...' });
    return this.isRunning;
  }

  #writeTestTask(): WriteResult {
    this.#writeCount += 1;
    const id = this.#writeCount;
    const startTime = Date.now();
    const outcome = (result: { taskId: string } | { error: string }): WriteResult => ({
      id,
      duration: Date.now() - startTime,
      success: 'taskId' in result,
      ...result,
    });
    try {
      const level = Math.floor(Math.random() * 4);
      // The argument is evaluated first: the task is written before `outcome` reads the clock, so
      // the duration includes the transaction.
      return outcome({
        taskId: this.#write(task(`${WRITE_TEST} Test-${id}`, `这是直接写入测试任务 ${id}`, level)),
      });
    } catch (error) {
      return outcome({ error: messageOf(error) });
    }
  }

  async #runScenario({ id, trigger, patience, answer }: Scenario): Promise<WriteResult> {
    const startTime = Date.now();
    let isCalled = false;
    let error: string | undefined;
    const attempt = (write: () => void) => {
      try {
        write();
      } catch (failure) {
        error = messageOf(failure);
      }
    };
    // Subscribed before the trigger is written, which could otherwise go unheard.
    const endListening = this.realm.objects(Task).subscribe(() => {
      // The listener's own write calls it again.
      if (isCalled) return;
      // Set before answering: the answer's own write must already find it true, or the listener
      // would answer itself again.
      isCalled = true;
      answer(attempt);
    });
    attempt(() => this.#write(trigger));
    await pause(patience, this.#visit.signal);
    endListening();
    // `??=` keeps the message of a failed write, which explains more than the silence that
    // followed it.
    if (!isCalled) error ??= '监听器没有被触发';
    return { id, duration: Date.now() - startTime, success: error === undefined, error };
  }

  /** Gives the new task's id. */
  #write(fields: TestTask): string {
    const now = new Date();
    const time = endOfDay(now);
    const { _id } = this.realm.write(() =>
      this.realm.create(Task, {
        ...fields,
        _id: newObjectId(),
        status: TaskStatus.Normal,
        time,
        isWhole: true,
        sortCreatedAt: now.getTime(),
        sortTime: time.getTime(),
        repeat: 0,
        createdBy: this.user,
        updatedBy: this.user,
        createdAt: now,
        updatedAt: now,
        docStatus: DOC_STATUS.NORMAL,
      }),
    );
    return _id;
  }
}

const task = (title: string, detail: string, level: number): TestTask => ({
  title: `${title} - ${format(new Date(), 'HH:mm:ss')}`,
  detail,
  level,
});

function tellComparison(results: readonly WriteResult[]): void {
  const expected = results.filter(isExpectedError).length;
  const successful = results.filter(({ success }) => success).length;
  // With one refused write and one success the text counts 1 and 1; two successes go to the last
  // branch, since nothing was refused.
  if (expected > 0 && successful > 0) {
    const text2 = `错误用法触发 ${expected} 个错误，正确用法成功 ${successful} 次!`;
    showToastSuccess({ text1: '对比测试完成', text2 });
  } else if (expected > 0) {
    showToastSuccess({ text1: '嵌套写事务测试完成', text2: `成功触发 ${expected} 个预期错误!` });
  } else {
    showToastError({ text1: '嵌套写事务测试完成', text2: '没有触发预期的嵌套事务错误' });
  }
}
