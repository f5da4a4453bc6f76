// What shows in place of the app where it can't have the user's data, with the way on.
import { useEffect } from 'react';
import { hideSplash } from '#shell/effects/hideSplash.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { databaseGate } from './databaseGate.ts';
import css from './DatabaseObstacle.module.css';

/** The database is open in another window, or could not be opened. */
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

/** A browser keeps neither account nor data there: each visit would make another visitor. */
export function InsecureAddress() {
  useEffect(() => hideSplash(), []);
  return (
    <InitLoadingScreen
      message="普通HTTP地址下，浏览器不会保存账号和数据"
      customContent={<p className={css.obstacle}>请通过HTTPS地址打开Kestova</p>}
    />
  );
}
