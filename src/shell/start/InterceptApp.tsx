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

export function InterceptApp({ userId }: { userId: string }) {
  const ownRecord = activeObjects(useDatabase(), User).filtered('_id == $0', userId);
  const [user] = useResults(ownRecord).items;
  return user ? <SignedIn user={user} /> : <RecordAwaited />;
}

function SignedIn({ user }: { user: User }) {
  useEffect(() => {
    // Its failure is logged there, and the full sync that follows brings the same.
    SyncManager.getInstance()
      .syncInitData()
      .catch(() => {});
  }, []);
  return <UserLocalApp user={user} />;
}

/** A new visitor's, or after the data of this device was deleted. */
const RecordAwaited = observer(function RecordAwaited() {
  const database = useDatabase();
  const [fetching] = useState(() => new NetworkRetry(() => fetchUserRecord(database)));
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
