// Who is signed in, and how the app synchronises.
import { format } from 'date-fns';
import type { ReactNode } from 'react';
import { User } from '#core/schema/User.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#services/useStores.ts';
import {
  useAutoSyncEnabled,
  useLastSyncTime,
  useSyncFrequency,
} from '#sync/triggers/useSyncSettingsStore.ts';
import css from './StatusCard.module.css';
import cards from './TestCard.module.css';

export function StatusCard({ children }: { children: ReactNode }) {
  const isAutomatic = useAutoSyncEnabled();
  const interval = useSyncFrequency();
  const lastSync = useLastSyncTime();
  // With automatic sync on, 300 seconds and no sync yet, the joined text is "自动同步开 · 每 5 分钟 ·
  // 从未同步".
  const sync = [
    isAutomatic ? '自动同步开' : '自动同步关',
    describeInterval(interval),
    lastSync ? format(lastSync, 'MM-dd HH:mm') : '从未同步',
  ];
  return (
    <div className={cards.card}>
      <dl className={css.rows}>
        <dt>用户</dt>
        <UserTexts />
        <dt>同步</dt>
        <dd>{sync.join(' · ')}</dd>
      </dl>
      {children}
    </div>
  );
}

function UserTexts() {
  const { _id } = useUser();
  const user = useObject(User, _id);
  // `useUser` gives an id, but the name and phone come from the database; without a record there,
  // the card says signed out.
  if (!user) return <dd>未登录</dd>;
  const { name, phone } = user;
  const shortId = _id.slice(-6);
  // The phone moves to the small line only when a name takes its place; without either, the end of
  // the id stands in.
  return (
    <dd className={css.user}>
      {name || phone || `…${shortId}`}
      <small>{[name && phone, `id ${shortId}`].filter(Boolean).join(' · ')}</small>
    </dd>
  );
}

/**
 * Uses the largest unit that divides evenly: 7200 gives 2 hours, 5400 gives 90 minutes and 45
 * stays in seconds. Zero counts as not set.
 */
function describeInterval(seconds: number): string {
  if (!seconds) return '未设置';
  if (seconds % 3600 === 0) return `每 ${seconds / 3600} 小时`;
  return seconds % 60 === 0 ? `每 ${seconds / 60} 分钟` : `每 ${seconds} 秒`;
}
