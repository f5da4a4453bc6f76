// What a press in the tab bar does, be it at the bottom or at the side.
import { Shared } from '#core/shared/Shared.ts';
import type { Tabs } from '#platform/screen/navigation/TabNavigator.tsx';
import { detailPanelStore } from '#services/openDetail.ts';
import { rootNavigation, type TabRoutes } from '#services/RootRoutes.ts';

/** What the main tab bar is given: the tabs in their order, the one in front, and how to bring another there. */
export type MainTabs = Omit<Tabs<TabRoutes>, 'pages'>;

function giveFeedback(): void {
  if (Shared.perference?.tabfeedback) Shared.triggerFeedback();
}

/** The detail panel belongs to the tab that was left. */
export function pressTab({ names, index, select }: MainTabs, name: keyof TabRoutes): void {
  giveFeedback();
  if (names[index] === name) return;
  detailPanelStore.close();
  select(name);
}

export function pressSearch(): void {
  giveFeedback();
  rootNavigation.navigate('HomeSearch', {});
}
