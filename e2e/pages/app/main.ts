// A page for browser tests: the whole app, with handles for what no screen offers or what would take many steps.
import '../../../src/main.tsx';
import { appEvents } from '#core/appEvents.ts';
import { EVENT_REFRESH_APP } from '#core/constants.ts';
import { session } from '#core/ports/session.ts';
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { Shared } from '#core/Shared.ts';
import { openTaskDetail } from '#shell/services/openDetail.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';

const handles = {
  restart: (): void => appEvents.emit(EVENT_REFRESH_APP),
  signOut: (): Promise<void> => session.logoutUser(),
  /** `when` is "YYYY-MM-DD HH:mm"; gives the task's id. */
  addTask: (title: string, when: string): string => addTask(when, { title })._id,
  statusOf: (taskId: string): number | null | undefined => queryTaskDoc(taskId)?.status,
  openTaskDetail: (taskId: string): void => openTaskDetail(taskId),
  openPage: (route: string): void => Shared.navigationRef.navigate(route),
};

declare global {
  interface Window {
    app: typeof handles;
  }
}
window.app = handles;
