// Says why the user's data is not here, and offers the way on.
import { useEffect } from 'react';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { databaseGate } from './databaseGate.ts';
import css from './obstacle.module.css';
import { hideSplash } from './hideSplash.ts';

export function DatabaseObstacle({ obstacle }: { obstacle: 'elsewhere' | 'failure' }) {
  useEffect(() => hideSplash(), []);
  if (obstacle === 'elsewhere') {
    return (
      <InitLoadingScreen
        message="同一时间只能在一个窗口中使用，以免数据互相覆盖"
        customContent={
          <div className={css.obstacle}>
            <p>Kestova已在另一个窗口中打开</p>
            <button type="button" onClick={() => void databaseGate.takeOver()}>
              在此窗口中使用
            </button>
          </div>
        }
      />
    );
  }
  return <InitLoadingScreen message="数据打开失败，请重试" showRetry onRetry={() => databaseGate.retry()} />;
}
