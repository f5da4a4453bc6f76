// The tests of the sync engine. All of them send and fetch the signed-in user's real data.
import { messageOf, pause } from '#devtools/page/testRuns.ts';
import type { DownloadProgress } from '#sync/download/downloadReplies.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import type { UploadProgress } from '#sync/upload/uploadIntegratedData.ts';
import { type SyncTestStore, testLog } from './SyncTestStore.ts';

type SyncTest = (store: SyncTestStore) => void;

/** By the title of their group and the text of their button. */
export const SYNC_TESTS: Readonly<Record<string, Readonly<Record<string, SyncTest>>>> = {
  基础功能测试: { 单独上传: testUpload, 单独下载: testDownload, 完整同步: testSyncAll },
  并发测试: { 并发上传: testConcurrentUpload, 并发下载: testConcurrentDownload, 混合并发: testMixed },
  锁状态测试: { 检查锁状态: testLockStatus, 强制停止: testForceStop, 重置管理器: testResetSyncManager },
  压力测试: { 快速连续操作: (store) => void testRapidOperations(store) },
};

/** Milliseconds from the upload to the stop, and from one rapid upload to the next. */
const STOP_DELAY = 100;
const RAPID_PAUSE = 50;

const manager = () => SyncManager.getInstance();
const percent = ({ tableProgress }: UploadProgress) => `${Math.round(tableProgress * 100)}%`;
const tables = ({ completedTables, totalTables }: DownloadProgress) => `${completedTables}/${totalTables}`;

function testUpload(store: SyncTestStore): void {
  const run = store.countRun('upload');
  testLog.log(`🔼【测试开始】第 ${run} 次单独上传测试`);
  runUpload(store, `单独上传测试 #${run}`, `【上传测试 #${run}】`);
}

function testDownload(store: SyncTestStore): void {
  const run = store.countRun('download');
  testLog.log(`🔽【测试开始】第 ${run} 次单独下载测试`);
  const tag = `【下载测试 #${run}】`;
  void store.runTest(`单独下载测试 #${run}`, (report) =>
    traced(tag, 'syncDownloadModels', async () => {
      await manager().syncDownloadModels(reporter(report, `📊${tag}`, (at) => `下载进度: ${tables(at)}`));
      return '完成成功';
    }),
  );
}

function testSyncAll(store: SyncTestStore): void {
  const run = store.countRun('syncAll');
  testLog.log(`🔄【测试开始】第 ${run} 次完整同步测试`);
  const tag = `【完整同步 #${run}】`;
  void store.runTest(`完整同步测试 #${run}`, (report) =>
    traced(tag, 'syncAll', async () => {
      await manager().syncAll({
        uploadProgressCallback: reporter(report, `📤${tag}`, (at) => `上传: ${percent(at)}`),
        downloadProgressCallback: reporter(report, `📥${tag}`, (at) => `下载: ${tables(at)}`),
        onCompleted: () => reporter(report, `✅${tag}`, () => '同步完成')(null),
      });
      return '执行成功';
    }),
  );
}

function testConcurrentUpload(store: SyncTestStore): void {
  const run = store.countRun('concurrentUpload');
  testLog.log(`🔼🔼🔼【测试开始】第 ${run} 次并发上传测试 (3个并发)`);
  for (const place of [1, 2, 3])
    runUpload(store, `并发上传测试 #${run}-${place}`, `【并发上传 #${run}-${place}】`);
}

function testConcurrentDownload(store: SyncTestStore): void {
  store.countRun('concurrentDownload');
  for (const place of [1, 2, 3]) {
    void store.runTest(`并发下载测试 #${place}`, (report) =>
      manager().syncDownloadModels((at) => report(`下载进度: ${tables(at)}`)),
    );
  }
}

function testMixed(store: SyncTestStore): void {
  store.countRun('mixedConcurrent');
  void store.runTest('混合并发 - 上传', (report) =>
    manager().syncUploadWithRefreshInfo((at) => report(`上传: ${percent(at)}`)),
  );
  void store.runTest('混合并发 - 下载', (report) =>
    manager().syncDownloadModels((at) => report(`下载: ${tables(at)}`)),
  );
  void store.runTest('混合并发 - 完整同步', (report) =>
    manager().syncAll({
      uploadProgressCallback: (at) => report(`完整同步-上传: ${percent(at)}`),
      downloadProgressCallback: (at) => report(`完整同步-下载: ${tables(at)}`),
    }),
  );
}

function testLockStatus(store: SyncTestStore): void {
  store.countRun('lockStatus');
  void store.runTest('锁状态检查', async (report) => {
    const status = manager().getSyncStatus();
    report(
      `上传锁: ${status.uploadInProgress}, 下载锁: ${status.downloadInProgress}, ` +
        `队列: ${status.uploadQueueLength}/${status.downloadQueueLength}`,
    );
  });
}

/** The stop ends the waiting of those who had joined an upload; that of the test itself, if it began one, goes on. */
function testForceStop(store: SyncTestStore): void {
  store.countRun('forceStop');
  void store.runTest('强制停止测试', async (report) => {
    const stopSoon = async () => {
      if (!(await pause(STOP_DELAY, store.closing))) return;
      manager().forceStopSync();
      report('已执行强制停止');
    };
    void stopSoon();
    try {
      await manager().syncUploadWithRefreshInfo();
    } catch (error) {
      report(`同步被强制停止: ${messageOf(error)}`);
    }
  });
}

function testResetSyncManager(store: SyncTestStore): void {
  store.countRun('reset');
  void store.runTest('重置同步管理器', async (report) => {
    manager().resetSyncManager();
    report('同步管理器已重置');
  });
}

async function testRapidOperations(store: SyncTestStore): Promise<void> {
  const run = store.countRun('rapidOperations');
  testLog.log(`⚡⚡⚡【测试开始】第 ${run} 次快速连续操作测试 (10个操作，每50ms一个)`);
  for (let place = 1; place <= 10; place++) {
    const tag = `【快速操作 #${run}-${place}】`;
    runUpload(store, `快速操作 #${run}-${place}`, tag, { label: '进度', mark: '🚀' });
    if (!(await pause(RAPID_PAUSE, store.closing))) return;
  }
}

function runUpload(
  store: SyncTestStore,
  name: string,
  tag: string,
  { label = '上传进度', mark = '🔄' } = {},
): void {
  void store.runTest(name, (report) =>
    traced(
      tag,
      'syncUploadWithRefreshInfo',
      async () => {
        const { needsRefresh } = await manager().syncUploadWithRefreshInfo(
          reporter(report, `📊${tag}`, (at) => `${label}: ${percent(at)}`),
        );
        return `完成成功，needsRefresh: ${needsRefresh}`;
      },
      mark,
    ),
  );
}

/** Log lines around a call of the engine, which gives the last one. */
async function traced(tag: string, method: string, call: () => Promise<string>, mark = '🔄'): Promise<void> {
  testLog.log(`${mark}${tag}开始执行 ${method}`);
  try {
    testLog.log(`✅${tag}${await call()}`);
  } catch (error) {
    testLog.error(`❌${tag}执行失败:`, error);
    throw error;
  }
}

/** Writes each report into the row and into the log. */
const reporter =
  <Progress>(report: (text: string) => void, lead: string, describe: (progress: Progress) => string) =>
  (progress: Progress): void => {
    const text = describe(progress);
    testLog.log(lead + text);
    report(text);
  };
