// Lets the views that depend on the date draw themselves anew on a new day. Nothing is mounted again.
import { memo, useEffect, useMemo, useState } from 'react';
import { todayUpdateContext } from '#shell/services/useTodayUpdateContext.ts';
import { ThemeApp } from './ThemeApp.tsx';
import { watchDay } from './watchDay.ts';

export const TodayUpdateApp = memo(function TodayUpdateApp() {
  const [refreshCnt, setRefreshCnt] = useState(0);
  useEffect(() => watchDay(() => setRefreshCnt((count) => count + 1)), []);
  const update = useMemo(() => ({ refreshCnt }), [refreshCnt]);
  return (
    <todayUpdateContext.Provider value={update}>
      <ThemeApp />
    </todayUpdateContext.Provider>
  );
});
