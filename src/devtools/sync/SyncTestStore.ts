// Runs tests of the sync engine, each with a row that tells how far it is, and watches the engine meanwhile.
import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { Logger } from '#core/diagnostics/Logger.ts';
import { messageOf } from '#devtools/page/testRuns.ts';
import { SyncManager } from '#sync/SyncManager.ts';

export interface SyncTestResult {
  id: string;
  name: string;
  status: 'pending' | 'running' | 'success' | 'error';
  /** The latest note of the run. */
  progress?: string;
  error?: string;
  /** Epoch milliseconds. */
  startTime?: number;
  endTime?: number;
}

const NO_RUNS = {
  upload: 0,
  download: 0,
  syncAll: 0,
  concurrentUpload: 0,
  concurrentDownload: 0,
  mixedConcurrent: 0,
  lockStatus: 0,
  forceStop: 0,
  reset: 0,
  rapidOperations: 0,
};
export type TestKind = keyof typeof NO_RUNS;

/** Milliseconds. */
const MONITOR_INTERVAL = 500;

export const testLog = new Logger();

export class SyncTestStore {
  /** In the order in which they began. */
  results: SyncTestResult[] = [];
  /** null until the first reading. */
  status: ReturnType<SyncManager['getSyncStatus']> | null = null;
  isMonitoring = false;
  readonly #visit = new AbortController();
  #sequence = 0;
  #runCounts = { ...NO_RUNS };
  #monitor: ReturnType<typeof setInterval> | undefined;

  constructor() {
    makeAutoObservable(this, { status: observableRef, closing: false });
  }

  /** Ends what a test still waits for. */
  get closing(): AbortSignal {
    return this.#visit.signal;
  }

  open(): void {
    this.readStatus();
    testLog.log('🎉【同步测试页面】测试页面已加载，准备开始同步功能测试');
    testLog.log(
      '📌【同步测试页面】可用测试功能：单独上传/下载、完整同步、并发测试、锁状态测试、快速连续操作测试',
    );
    testLog.log('💡【同步测试页面】建议先开启状态监控，然后执行各种测试观察日志输出');
  }

  /** What the engine does for a test goes on to its end. */
  close(): void {
    clearInterval(this.#monitor);
    this.#visit.abort();
    testLog.log('👋【同步测试页面】测试页面已卸载');
  }

  /** How often a test was asked for, this time included. */
  countRun(kind: TestKind): number {
    return ++this.#runCounts[kind];
  }

  /** `body` tells by its argument how far it is. */
  async runTest(name: string, body: (report: (progress: string) => void) => Promise<unknown>): Promise<void> {
    const result = this.addResult(name);
    const change = (changes: Partial<SyncTestResult>) => runInAction(() => Object.assign(result, changes));
    testLog.log(`🏃【运行测试】${name} 开始执行`);
    change({ status: 'running', startTime: Date.now() });
    try {
      await body((progress) => change({ progress }));
      change({ status: 'success', endTime: Date.now() });
      testLog.log(`✅【测试完成】${name} 执行成功`);
    } catch (error) {
      change({ status: 'error', endTime: Date.now(), error: messageOf(error) });
      testLog.error(`❌【测试失败】${name} 执行失败:`, error);
    }
  }

  toggleMonitoring(): void {
    this.isMonitoring = !this.isMonitoring;
    clearInterval(this.#monitor);
    if (!this.isMonitoring) {
      testLog.log('📊【状态监控】停止监控');
      return;
    }
    testLog.log(`📊【状态监控】开始监控 (每${MONITOR_INTERVAL}ms更新一次)`);
    this.#monitor = setInterval(() => {
      this.readStatus();
      const { syncInProgress, uploadQueueLength, downloadQueueLength } = this.status!;
      testLog.log(
        `📊【状态监控】同步状态: ${syncInProgress ? '进行中' : '空闲'}, 上传队列: ${uploadQueueLength}, 下载队列: ${downloadQueueLength}`,
      );
    }, MONITOR_INTERVAL);
  }

  clearTestResults(): void {
    testLog.log('🧹【清理测试】清理所有测试结果');
    this.results = [];
    this.#sequence = 0;
    this.#runCounts = { ...NO_RUNS };
    testLog.log('🧹【清理测试】所有计数器已重置');
  }

  /** The lines for the developer; the log gets the counts of runs too. */
  summarise(): string[] {
    const count = (status: SyncTestResult['status']) =>
      this.results.filter((result) => result.status === status).length;
    const counts = {
      总测试数: this.results.length,
      成功: count('success'),
      失败: count('error'),
      运行中: count('running'),
      待执行: count('pending'),
    };
    testLog.log('📋【测试总结】', { ...counts, ...this.#runCounts });
    return Object.entries(counts).map(([name, number]) => `${name}: ${number}`);
  }

  private readStatus(): void {
    this.status = SyncManager.getInstance().getSyncStatus();
  }

  private addResult(name: string): SyncTestResult {
    const id = `test_${this.#sequence++}_${Date.now()}`;
    this.results.push({ id, name, status: 'pending' });
    // The observable copy.
    return this.results.at(-1)!;
  }
}
