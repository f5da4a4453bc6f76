// Whether this device may ring. A task shows its bell in any case, so whoever saves a reminder that will stay silent is told.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { device } from '#platform/device/device.ts';
import type { TaskEvent } from '#tasks/taskEvents.ts';

/** Answers once the user has, if they were still to be asked. */
export async function askForPermission(): Promise<boolean> {
  try {
    return (await device.notifications.requestPermission()) === 'granted';
  } catch (error) {
    AppLogger.warn('【任务通知】无法请求权限', error);
    return false;
  }
}

/** Once it was refused, the app can't ask again. */
export const tellWhereToAllow = (): void =>
  toast.info({ text1: device.systemSettings ? '请在系统设置中允许通知' : '请在浏览器设置中允许通知' });

/** Hears of all that the user does with tasks. */
export function tellIfRefused(event: TaskEvent): void {
  if (!savesReminder(event)) return;
  void askForPermission().then((mayRing) => {
    if (!mayRing) tellWhereToAllow();
  });
}

/** A task that is only moved takes its reminder along. The date sheet hands over a whole schedule, the repeat among it. */
function savesReminder(event: TaskEvent): boolean {
  const isChosen =
    event.type === 'created' ||
    (event.type === 'updated' && ['repeat', 'reminderConfig'].some((field) => event.fields.includes(field)));
  return isChosen && Boolean(queryTaskDoc(event.taskId)?.reminderConfig.type);
}
