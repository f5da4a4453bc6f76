// Shows how the progress pill fills, ends, comes again, and stands a busy app.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { TestButton, TestButtons, TestCard, TestCards } from '#devtools/page/TestCard.tsx';
import { syncUpgradeDialogStore } from '#sync/syncUpgradeDialogStore.ts';
import { SyncDemoStore } from './SyncDemoStore.ts';
import css from './SyncUpgradeExample.module.css';

/** Milliseconds in which the ring moves to its next place. */
const SPEEDS = { 慢速: 500, 中速: 300, 快速: 100 };

const EXPLANATION = [
  '整个同步过程分为上传和下载两个步骤',
  '上传步骤完成时，总进度为50%',
  '下载步骤完成时，总进度为100%',
  '用户只看到一个统一的进度条',
  '隐藏弹窗时会重置所有状态，确保再次显示时不闪烁',
  '防抖处理确保不会因快速点击导致进度异常',
  '圆环逐帧绘制：脚本线程被阻塞时停在原处，之后从那里接着走，不会跳变',
  '点击“阻塞脚本线程测试”，可以检查动画是否平滑地接上',
  '使用动画完成回调自动关闭对话框，无需延时',
];

export const SyncUpgradeExample = observer(function SyncUpgradeExample() {
  const top = useSafeAreaStore((insets) => insets.top);
  const [store] = useState(() => new SyncDemoStore());
  useEffect(() => {
    store.open();
    return () => store.close();
  }, [store]);
  const { isPillShown, isSyncing, isUnderStress, drawing } = store;
  return (
    <TestCards>
      <div className={css.column} style={{ paddingTop: top }} data-drawing={drawing}>
        <h1 className={css.title}>同步升级弹窗示例</h1>
        <TestButton
          title="开始同步"
          color="main"
          disabled={isSyncing}
          onPress={() => store.handleShowDialog()}
        />
        <TestButton title="取消同步" disabled={!isPillShown} onPress={() => store.handleHideDialog()} />
        <TestButton title="立即完成" disabled={!isPillShown} onPress={() => store.handleComplete()} />
        <TestButton
          title="快速重启测试"
          color="green"
          disabled={isSyncing}
          onPress={() => void store.handleQuickRestart()}
        />
        <TestButton
          title="阻塞脚本线程测试"
          color="red"
          disabled={isUnderStress}
          onPress={() => void store.blockThread()}
        />
        <TestButton
          title="频繁渲染测试"
          color="orange"
          disabled={isUnderStress}
          onPress={() => void store.handleFrequentRendering()}
        />
        <TestCard title="动画速度控制">
          <TestButtons>
            {Object.entries(SPEEDS).map(([label, milliseconds]) => (
              <TestButton
                key={label}
                title={label}
                onPress={() => syncUpgradeDialogStore.setAnimationDuration(milliseconds)}
              />
            ))}
          </TestButtons>
        </TestCard>
        <TestCard title="进度说明">
          <ol className={css.explanation}>
            {EXPLANATION.map((line, place) => (
              <li key={line}>
                {place + 1}. {line}
              </li>
            ))}
          </ol>
        </TestCard>
      </div>
    </TestCards>
  );
});
