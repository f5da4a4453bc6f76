// What the user hears and feels when they change the status of a task.
import { Shared } from '#core/shared/Shared.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';

/** Changes of many tasks at once stay silent. Gives back the function that ends it. */
export const subscribeTaskEventEffects = (): (() => void) =>
  taskEvents.on((event) => {
    if (event.type !== 'statusChanged' || event.batch) return;
    const settings = Shared.perference;
    if (event.to === TaskStatus.Finished && !settings?.disableCompleteSound) Shared.sound?.play();
    if (!settings?.disableTaskStatusChangeFeedback) Shared.triggerFeedback();
  });
