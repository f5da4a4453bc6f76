// Tells views that show "today" when another day has begun.
import { createContext, useContext } from 'react';

interface TodayUpdate {
  /** Rises by one with each new day. Put it among the inputs of whatever depends on the date. */
  readonly refreshCnt: number;
}

export const todayUpdateContext = createContext<TodayUpdate>({ refreshCnt: 0 });

export const useTodayUpdateContext = (): TodayUpdate => useContext(todayUpdateContext);
