// The whole app with tasks to show, for the picture of the README.
import '../app/main.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { applyOfficialThemeSet } from '#themes/market/themeMarket.ts';
import { addSampleTasks, dayFromNow } from '../tasklist/addSampleTasks.ts';

/** What fills the weeks around today. */
const TITLES = [
  '晨跑 5 公里',
  '交水电费',
  '给绿萝换盆',
  '约牙医',
  '读完第三章',
  '写周报',
  '买菜',
  '取快递',
  '整理照片',
  '订高铁票',
  '陪爸妈散步',
];
const DAYS = 45;

const picture = {
  addTasks(): void {
    addSampleTasks(currentOwner().realm, 0);
    for (let index = 0; index < 2 * DAYS; index += 1) {
      const days = (index % DAYS) - DAYS / 3;
      const title = TITLES[index % TITLES.length]!;
      addTask(dayFromNow(days), { title, status: days < 0 ? 2 : 1, level: index % 4 });
    }
  },
  /** In an official set. */
  dress: (setId: string): Promise<unknown> => applyOfficialThemeSet(setId),
  darken: (): boolean => savePreference({ themeMode: 'dark' }),
};

declare global {
  interface Window {
    picture: typeof picture;
  }
}
window.picture = picture;
