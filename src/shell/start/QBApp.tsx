// Opens the database of whoever is signed in; without an account, the device gets one.
import { observer } from 'mobx-react-lite';
import { useEffect, type ReactNode } from 'react';
import { RegisterInit } from './NetworkWait.tsx';
import { useHasAccount, useQbid } from '#account/useUserStore.ts';
import { DatabaseProvider } from '#platform/objectdb/useDatabase.ts';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import { databaseGate } from './databaseGate.ts';
import { DatabaseObstacle } from './DatabaseObstacle.tsx';
import { InterceptApp } from './InterceptApp.tsx';

export function QBApp() {
  const userId = useQbid();
  if (!useHasAccount()) return <RegisterInit />;
  return (
    <RealmContainer key={userId} userId={userId}>
      <InterceptApp userId={userId} />
    </RealmContainer>
  );
}

interface RealmContainerProps {
  userId: string;
  children: ReactNode;
}

const RealmContainer = observer(function RealmContainer({ userId, children }: RealmContainerProps) {
  useEffect(() => databaseGate.enter(userId), [userId]);
  const { stay, database, obstacle } = databaseGate;
  // Until the effect has run, the gate still belongs to the account before.
  if (stay?.userId !== userId) return <LoadingView />;
  if (database) return <DatabaseProvider value={database}>{children}</DatabaseProvider>;
  return obstacle ? <DatabaseObstacle obstacle={obstacle} /> : <LoadingView />;
});
