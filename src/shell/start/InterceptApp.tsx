// The account's own record must be in its database before the screens can show.
import { useEffect, useState } from 'react';
import { NetworkWait } from './NetworkWait.tsx';
import { fetchUserRecord } from '#account/userRecord.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { User } from '#core/schema/User.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { afterFirstScreen } from '#shell/effects/hideSplash.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { UserLocalApp } from './UserLocalApp.tsx';

export function InterceptApp({ userId }: { userId: string }) {
  const ownRecord = activeObjects(useDatabase(), User).filtered('_id == $0', userId);
  const [user] = useResults(ownRecord).items;
  const [isKnown] = useState(user !== undefined);
  const [isHere, setIsHere] = useState(isKnown);

  useEffect(() => {
    if (!isKnown) return undefined;
    // It may have changed since. A failure is logged there, and the full sync that follows brings the same.
    const renew = () =>
      void SyncManager.getInstance()
        .syncInitData()
        .catch(() => {});
    return afterFirstScreen(renew);
  }, [isKnown]);

  return user && isHere ? <UserLocalApp user={user} /> : <RecordAwaited onFetched={() => setIsHere(true)} />;
}

/** For a new visitor, or after this device lost its data. The settings come along, which the first screen follows. */
function RecordAwaited({ onFetched }: { onFetched: () => void }) {
  const database = useDatabase();
  const fetchRecord = async () => {
    const isDone = await fetchUserRecord(database);
    if (isDone) onFetched();
    return isDone;
  };
  return (
    <NetworkWait
      attempt={fetchRecord}
      message="正在加载账号数据，请保持网络连接"
      failure="账号数据加载失败，请检查网络后重试"
    />
  );
}
