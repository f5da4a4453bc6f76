// Sends and checks verification codes by hand, one number at a time or all of the batch.
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { TEST_PHONE_NUMBERS } from '#devtools/devtoolsSettings.ts';
import { TestButton, TestButtons, TestCard, TestCards } from '#devtools/page/TestCard.tsx';
import { TestField } from '#devtools/page/TestField.tsx';
import { screenObserver } from '#services/screenObserver.tsx';
import { VerifyCodeStore } from './VerifyCodeStore.ts';
import css from './VerifyCodeTestPage.module.css';

export const VerifyCodeTestPage = screenObserver<VerifyCodeStore, object>(VerifyCodeStore, useCodeTests, {
  navProps: { title: '验证码测试' },
  showSafeBottom: false,
});

function useCodeTests({ pageStore }: { pageStore: VerifyCodeStore }) {
  useEffect(() => () => pageStore.close(), [pageStore]);
  const { phoneNumber, code, isBusy, logs } = pageStore;
  const clearLogs = (
    <button type="button" className={css.link} onClick={() => pageStore.clearLogs()}>
      清空 ({logs.length})
    </button>
  );
  return (
    <TestCards>
      <TestCard title="手机号码">
        <TestField
          placeholder="请输入手机号"
          inputMode="numeric"
          maxLength={11}
          value={phoneNumber}
          onChangeText={(text) => pageStore.setPhoneNumber(text)}
        />
      </TestCard>
      <TestCard title="验证码">
        <TestField
          placeholder="请输入验证码"
          inputMode="numeric"
          maxLength={6}
          value={code}
          onChangeText={(text) => pageStore.setCode(text)}
        />
      </TestCard>
      <TestCard title="基础操作">
        <TestButtons>
          <TestButton
            title="发送验证码"
            color="main"
            busy={isBusy}
            onPress={() => void pageStore.handleSendCode()}
          />
          <TestButton
            title="验证验证码"
            color="green"
            busy={isBusy}
            onPress={() => void pageStore.handleVerifyCode()}
          />
        </TestButtons>
      </TestCard>
      <Batch store={pageStore} />
      <TestCard title="操作日志" side={clearLogs}>
        {logs.length === 0 ? (
          <p className={css.quiet}>暂无日志</p>
        ) : (
          <ol className={css.lines}>
            {logs.map((line, place) => (
              <li key={logs.length - place}>{line}</li>
            ))}
          </ol>
        )}
      </TestCard>
    </TestCards>
  );
}

const Batch = observer(function Batch({ store }: { store: VerifyCodeStore }) {
  const {
    isBatchBusy,
    progress: { current, total },
    results,
  } = store;
  const successes = results.filter(({ success }) => success).length;
  return (
    <>
      <TestCard title="批量发送验证码">
        <p className={css.quiet}>
          将向以下 {TEST_PHONE_NUMBERS.length} 个手机号批量发送验证码：{TEST_PHONE_NUMBERS.join(', ')}
        </p>
        {isBatchBusy && total > 0 && (
          <div className={css.progress}>
            发送进度: {current} / {total}
            <span className={css.bar}>
              <i style={{ width: `${(current / total) * 100}%` }} />
            </span>
          </div>
        )}
        <TestButton
          title={isBatchBusy ? '批量发送中...' : '批量发送验证码'}
          color="red"
          busy={isBatchBusy}
          onPress={() => void store.handleBatchSendCode(TEST_PHONE_NUMBERS)}
        />
        {results.length > 0 && <TestButton title="清空批量结果" onPress={() => store.clearBatchResults()} />}
      </TestCard>
      {results.length > 0 && (
        <TestCard
          title="批量发送结果"
          side={
            <span className={css.quiet}>
              {successes} / {results.length} 成功
            </span>
          }
        >
          <ol className={`scroller ${css.lines} ${css.results}`}>
            {results.map(({ phoneNumber, success, message }, place) => (
              // The batch may hold a number twice.
              <li key={`${place} ${phoneNumber}`} data-success={success}>
                {phoneNumber} - {message}
              </li>
            ))}
          </ol>
        </TestCard>
      )}
    </>
  );
});
