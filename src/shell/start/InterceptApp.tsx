// The account's own record must be in its database before the screens can show.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { fetchUserRecord } from '#account/fetchUserRecord.ts';
import { NetworkRetry } from '#account/NetworkRetry.ts';
import { activeObjects } from '#core/records/activeObjects.ts';
import { User } from '#core/schema/User.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useResults } from '#platform/objectdb/useResults.ts';
import { UserLocalApp } from '#shell/user/UserLocalApp.tsx';
import { SyncManager } from '#sync/SyncManager.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { afterFirstScreen } from './afterFirstScreen.ts';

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
const RecordAwaited = observer(function RecordAwaited({ onFetched }: { onFetched: () => void }) {
  const database = useDatabase();
  const [fetching] = useState(
    () =>
      new NetworkRetry(async () => {
        const isDone = await fetchUserRecord(database);
        if (isDone) onFetched();
        return isDone;
      }),
  );
  useEffect(() => fetching.start(), [fetching]);
  const { isLoading, showRetry, isConnected } = fetching;
  return (
    <InitLoadingScreen
      isLoading={isLoading}
      message="正在加载账号数据，请保持网络连接"
      showRetry={showRetry}
      onRetry={() => fetching.retry()}
      networkInfo={{ isConnected }}
    />
  );
});
