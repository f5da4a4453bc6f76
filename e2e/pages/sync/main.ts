// The whole app, with handles to synchronise and to look at the tasks of the device.
import '../app/main.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { Task } from '#core/schema/Task.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { watchedTransport } from '#sync/run/watchedTransport.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';

const handles = {
  run: (): Promise<void> => syncHandler.sync({ hideToast: true, forceSync: true }),
  addTask: (title: string, categoryId?: string): void =>
    void addTask(null, { title, ...(categoryId && { categoryId }) }),
  /** Nothing while no database is open. */
  titles: (): string[] =>
    SharedCommon.realm ? activeObjects(SharedCommon.realm, Task).items.map(({ title }) => title) : [],
  /** The way of the engine's calls, with less patience. Resolves to the text of the answer or of the error. */
  send: (address: string, body: string, longestSilence: number): Promise<string> =>
    watchedTransport(address, { method: 'POST', body }, longestSilence).then(
      (answer) => answer.text(),
      String,
    ),
};

declare global {
  interface Window {
    sync: typeof handles;
  }
}
window.sync = handles;
