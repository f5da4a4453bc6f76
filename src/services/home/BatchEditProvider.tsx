import { makeAutoObservable, observableShallow } from 'mobx';
import { createContext, useContext, useState, type ReactNode } from 'react';

// Lets the menu of a top bar start batch editing in whichever task list shows below it.
type StartListener = () => void;

export class BatchEditStore {
  /** False while the list shows something that can't be edited so, such as repeating rules. */
  canBatchEdit = true;
  private readonly listeners = new Set<StartListener>();

  constructor() {
    makeAutoObservable<this, 'listeners'>(this, { listeners: observableShallow });
  }

  /** There is a list that would answer. */
  get isOffered(): boolean {
    return this.canBatchEdit && this.listeners.size > 0;
  }

  setCanBatchEdit(flag: boolean): void {
    this.canBatchEdit = flag;
  }

  navigateToBatchEdit(): void {
    if (!this.canBatchEdit) return;
    for (const listener of this.listeners) listener();
  }

  addBatchEditStartListener(listener: StartListener): void {
    this.listeners.add(listener);
  }

  removeBatchEditStartListener(listener: StartListener): void {
    this.listeners.delete(listener);
  }
}

const BatchEditContext = createContext<BatchEditStore | null>(null);

/** The batch editing of the task list around a component. */
export function useBatchEdit(): BatchEditStore {
  const batchEdit = useContext(BatchEditContext);
  if (!batchEdit) throw new Error('useBatchEdit must be used within a BatchEditProvider');
  return batchEdit;
}

/** Stands around a task list and its top bar. */
export function BatchEditProvider({ children }: { children: ReactNode }) {
  const [batchEdit] = useState(() => new BatchEditStore());
  return <BatchEditContext value={batchEdit}>{children}</BatchEditContext>;
}
