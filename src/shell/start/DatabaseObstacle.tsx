// What shows in place of the app where it can't have the user's data, with the way on.
import { useEffect, useState } from 'react';
import { hideSplash } from '#shell/effects/hideSplash.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { databaseGate, type DatabaseObstacle as Obstacle } from './databaseGate.ts';
import css from './DatabaseObstacle.module.css';
import { emptyStorage } from './emptyStorage.ts';

async function update(): Promise<void> {
  const { getUpdate } = await import('#settings/about/runVersionCheck.ts');
  await getUpdate();
}

const WAYS_ON = {
  newer: {
    reason: '此设备上的数据已由更新版本的Kestova保存',
    advice: '请更新后继续使用',
    button: '立即更新',
    goOn: update,
  },
  elsewhere: {
    reason: '同一时间只能在一个窗口中使用，以免数据互相覆盖',
    advice: 'Kestova已在另一个窗口中打开',
    button: '在此窗口中使用',
    goOn: () => databaseGate.takeOver(),
  },
};

/** The database is open in another window, belongs to a newer app, or could not be opened. */
export function DatabaseObstacle({ obstacle }: { obstacle: Obstacle }) {
  useEffect(() => hideSplash(), []);
  if (obstacle === 'failure') {
    return (
      <InitLoadingScreen message="数据打开失败，请重试" showRetry onRetry={() => databaseGate.retry()} />
    );
  }
  const { reason, advice, button, goOn } = WAYS_ON[obstacle];
  return (
    <InitLoadingScreen
      message={reason}
      customContent={
        <div className={css.obstacle}>
          <p>{advice}</p>
          <button type="button" onClick={() => void goOn()}>
            {button}
          </button>
        </div>
      }
    />
  );
}

/** The browser can't open what it has stored. What comes of the button can't be taken back, so it asks once more. */
export function StorageLost() {
  const [isAsked, setIsAsked] = useState(false);
  return (
    <div className={css.lost}>
      <p>
        清空此浏览器中的数据后，可以重新登录：已同步的内容都会回来，从未同步的内容和未登录的游客数据会永久丢失。
      </p>
      <button type="button" onClick={() => (isAsked ? void emptyStorage() : setIsAsked(true))}>
        {isAsked ? '确认清空，不可恢复' : '清空并重新登录'}
      </button>
    </div>
  );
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
