// The batch editing of the task list around a component.
import { createContext, useContext } from 'react';
import type { BatchEditStore } from './BatchEditStore.ts';

export const BatchEditContext = createContext<BatchEditStore | null>(null);

export function useBatchEdit(): BatchEditStore {
  const batchEdit = useContext(BatchEditContext);
  if (!batchEdit) throw new Error('useBatchEdit must be used within a BatchEditProvider');
  return batchEdit;
}
