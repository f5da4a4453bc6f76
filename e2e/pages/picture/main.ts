// The whole app with tasks to show, for the picture of the README.
import '../app/main.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { addSampleTasks } from '../tasklist/addSampleTasks.ts';

const picture = {
  addTasks: (): void => addSampleTasks(currentOwner().realm, 0),
  /** Without a stored theme of that id the built-in dark one shows. */
  darken: (): boolean => savePreference({ themeMode: 'dark', darkThemeId: newObjectId() }),
};

declare global {
  interface Window {
    picture: typeof picture;
  }
}
window.picture = picture;
