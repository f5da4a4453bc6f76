// Stands around a task list and its top bar.
import { useState, type ReactNode } from 'react';
import { BatchEditStore } from './BatchEditStore.ts';
import { BatchEditContext } from './useBatchEdit.ts';

export function BatchEditProvider({ children }: { children: ReactNode }) {
  const [batchEdit] = useState(() => new BatchEditStore());
  return <BatchEditContext value={batchEdit}>{children}</BatchEditContext>;
}
