import { useObserved } from '#core/useObserved.ts';
import { taskOrderStore } from '#tasks/taskOrderStore.ts';

/** Whether new tasks go to the bottom. */
export const useTaskCreatedAsc = (): boolean => useObserved(() => taskOrderStore.createdAsc);
