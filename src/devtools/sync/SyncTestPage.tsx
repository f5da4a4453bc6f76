// Drives the sync engine by hand and shows its locks, its queues and what becomes of each call.
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { TestButton, TestButtons, TestCard, TestCards } from '#devtools/page/TestCard.tsx';
import { screenObserver } from '#services/screenObserver.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './SyncTestPage.module.css';
import { type SyncTestResult, SyncTestStore } from './SyncTestStore.ts';
import { SYNC_TESTS } from './syncTests.ts';

export const SyncTestPage = screenObserver<SyncTestStore, object>(SyncTestStore, useSyncTests, {
  navProps: { title: '同步测试' },
  showSafeBottom: false,
});

function useSyncTests({ pageStore }: { pageStore: SyncTestStore }) {
  useEffect(() => {
    pageStore.open();
    return () => pageStore.close();
  }, [pageStore]);
  const { isMonitoring, results } = pageStore;
  return (
    <TestCards>
      <TestCard
        title="同步状态监控"
        side={
          <TestButton
            title={isMonitoring ? '停止监控' : '开始监控'}
            color={isMonitoring ? 'red' : 'green'}
            onPress={() => pageStore.toggleMonitoring()}
          />
        }
      >
        <StatusPanel store={pageStore} />
      </TestCard>
      {Object.entries(SYNC_TESTS).map(([title, tests], place) => (
        <TestCard key={title} title={title}>
          <TestButtons>
            {Object.entries(tests).map(([label, test]) => (
              <TestButton
                key={label}
                title={label}
                color={place === 0 ? 'main' : undefined}
                onPress={() => test(pageStore)}
              />
            ))}
          </TestButtons>
        </TestCard>
      ))}
      <TestCard title={`测试结果 (${results.length})`}>
        <TestButtons>
          <TestButton title="清除结果" onPress={() => pageStore.clearTestResults()} />
          <TestButton title="测试总结" onPress={() => showAlert('测试总结', pageStore.summarise())} />
        </TestButtons>
      </TestCard>
      {results.map((result) => (
        <ResultCard key={result.id} result={result} />
      ))}
    </TestCards>
  );
}

const showAlert = (title: string, lines: readonly string[]): void =>
  Shared.baseStore?.dialogStore.show({
    title,
    detail: lines.join('\n'),
    sureText: '确定',
    onPressSure: () => {},
  });

const yesOrNo = (flag: boolean) => (flag ? '是' : '否');
const describe = (isBusy: boolean, queue: number) => `${isBusy ? '进行中' : '空闲'} (队列: ${queue})`;

const StatusPanel = observer(function StatusPanel({ store: { status } }: { store: SyncTestStore }) {
  if (!status) return null;
  const { syncInProgress, uploadInProgress, downloadInProgress, uploadQueueLength, downloadQueueLength } =
    status;
  const showSyncStatusDetails = () =>
    showAlert('同步状态详情', [
      `同步进行中: ${yesOrNo(syncInProgress)}`,
      `上传进行中: ${yesOrNo(uploadInProgress)}`,
      `下载进行中: ${yesOrNo(downloadInProgress)}`,
      `上传队列长度: ${uploadQueueLength}`,
      `下载队列长度: ${downloadQueueLength}`,
    ]);
  return (
    <PressableOpacity className={css.status} onPress={showSyncStatusDetails}>
      <span>
        同步状态: <i data-busy={syncInProgress} /> {syncInProgress ? '同步中' : '空闲'}
      </span>
      <span>上传: {describe(uploadInProgress, uploadQueueLength)}</span>
      <span>下载: {describe(downloadInProgress, downloadQueueLength)}</span>
    </PressableOpacity>
  );
});

const ResultCard = observer(function ResultCard({ result }: { result: SyncTestResult }) {
  const { name, status, progress, error, startTime, endTime = Date.now() } = result;
  return (
    <article className={css.result} data-status={status}>
      <header>
        <h3>{name}</h3>
        <span className={css.state}>{status.toUpperCase()}</span>
      </header>
      {progress && <p>{progress}</p>}
      {error && <p className={css.error}>错误: {error}</p>}
      <small>{startTime !== undefined && `${endTime - startTime}ms`}</small>
    </article>
  );
});
