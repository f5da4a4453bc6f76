import { useSyncExternalStore } from 'react';
import { taskOrderStore } from '#tasks/order/taskOrderStore.ts';

/** Whether new tasks go to the bottom. */
export const useTaskCreatedAsc = (): boolean =>
  useSyncExternalStore(taskOrderStore.subscribe, taskOrderStore.getSnapshot);
