// In place of the app where a browser keeps neither account nor data: each visit would make another visitor.
import { useEffect } from 'react';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import css from './obstacle.module.css';
import { hideSplash } from './hideSplash.ts';

export function InsecureAddress() {
  useEffect(() => hideSplash(), []);
  return (
    <InitLoadingScreen
      message="普通HTTP地址下，浏览器不会保存账号和数据"
      customContent={<p className={css.obstacle}>请通过HTTPS地址打开Kestova</p>}
    />
  );
}
