// Writes many tasks at once, and compares two ways to write in a listener of the database.
import { useEffect } from 'react';
import { askBefore } from '#devtools/page/askBefore.ts';
import { TestButton, TestButtons, TestCard, TestCards } from '#devtools/page/TestCard.tsx';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { HANDLED, isExpectedError, RealmWriteStore, type WriteResult } from './RealmWriteStore.ts';
import css from './RealmWriteTestPage.module.css';

export const RealmWriteTestPage = screenObserver<RealmWriteStore, object>(RealmWriteStore, useWriteTests, {
  navProps: { title: 'Realm Write 并发测试' },
  showSafeBottom: false,
});

function useWriteTests({ pageStore }: { pageStore: RealmWriteStore }) {
  // Leaving the page, or getting another store, aborts the waits of a running comparison.
  useEffect(() => () => pageStore.close(), [pageStore]);
  // Read from the database rather than from `writes`, so tasks left by an earlier visit count too
  // and bring up the clear button while no results are shown.
  const count = useResults(pageStore.testTasks).length;
  const { isRunning, writes, comparison } = pageStore;
  // The question names the count of the last render; the deletion takes whatever matches the title
  // filter once it is confirmed.
  const askToClear = () =>
    askBefore(
      { title: '清理测试数据', detail: `确定要删除所有 ${count} 个测试任务吗？`, sureText: '确定' },
      () => pageStore.clearTestTasks(),
    );
  return (
    <TestCards>
      <TestButtons>
        {[3, 5, 10].map((number) => (
          <TestButton
            key={number}
            title={`测试 ${number} 个并发写入`}
            color="main"
            disabled={isRunning}
            onPress={() => pageStore.testDirectRealmWrite(number)}
          />
        ))}
      </TestButtons>
      <TestButton
        title="🔥 对比测试: 错误用法 vs 正确用法"
        color="orange"
        disabled={isRunning}
        onPress={() => void pageStore.testNestedWriteTransaction()}
      />
      <TestCard title={`当前测试任务数: ${count}`}>
        {isRunning && <p>测试进行中...</p>}
        {count > 0 && (
          <TestButton title="清理所有测试数据" color="red" disabled={isRunning} onPress={askToClear} />
        )}
      </TestCard>
      {writes.length > 0 && (
        <TestCard title="并发写入测试结果:">
          <ul className={css.results}>
            {writes.map((result) => (
              <Row
                key={result.id}
                result={result}
                kind={result.success ? 'handled' : 'failed'}
                title={`任务 ${result.id}: ${result.success ? '✅ 成功' : '❌ 失败'}`}
              />
            ))}
          </ul>
        </TestCard>
      )}
      {comparison.length > 0 && (
        <TestCard title="🔥 嵌套写事务对比测试结果:">
          <ul className={css.results}>
            {comparison.map((result) => (
              <ComparedRow key={result.id} result={result} />
            ))}
          </ul>
        </TestCard>
      )}
    </TestCards>
  );
}

/**
 * The keys double as the `kind` of a row and end up in its `data-kind`.
 */
const OUTCOMES = { expected: '🎯 触发预期错误', handled: '✅ 正确处理', failed: '❌ 意外结果' };

function ComparedRow({ result }: { result: WriteResult }) {
  // The refusal is asked for first: such a result has `success` false and would otherwise count as
  // `failed`. A listener that wasn't called has a different message, so it does come out as
  // `failed`.
  const kind = isExpectedError(result) ? 'expected' : result.success ? 'handled' : 'failed';
  // Ids 1 and 2 are given out by the store's two scenarios and have to match them.
  const usage = result.id === 1 ? '❌ 错误用法' : '✅ 正确用法';
  return (
    <Row
      result={result}
      kind={kind}
      title={`${usage}: ${OUTCOMES[kind]}`}
      errorMark={kind === 'expected' ? '🎯 ' : '❌ '}
    />
  );
}

interface RowProps {
  result: WriteResult;
  kind: keyof typeof OUTCOMES;
  title: string;
  errorMark?: string;
}

/**
 * An id is cut to 8 characters, while `HANDLED` is replaced by a sentence. A first scenario
 * without an error has neither id nor message, so its row is just title and time.
 */
const Row = ({ result: { duration, error, taskId }, kind, title, errorMark = '' }: RowProps) => (
  <li data-kind={kind}>
    <strong>{title}</strong>
    <span>耗时: {duration}ms</span>
    {error && (
      <span>
        {errorMark}错误: {error}
      </span>
    )}
    {taskId && (
      <span>{taskId === HANDLED ? '✅ 正确处理，无嵌套事务错误' : `ID: ${taskId.slice(0, 8)}...`}</span>
    )}
  </li>
);
