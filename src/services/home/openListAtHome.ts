// Shows a list on the home tab, whatever tab or page is in front.
import { HomeDrawerType } from '#core/constants.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import type { DrawerStore } from './DrawerStore.ts';

interface Options {
  /** The list's manage sheet opens with it, once. */
  initShowActionModal?: boolean;
}

export function openListAtHome(drawer: DrawerStore, listId: string, options: Options = {}): void {
  drawer.setDrawerType({ type: HomeDrawerType.category, data: listId, ...options });
  rootNavigation.popToTop();
  rootNavigation.dispatch({ type: 'NAVIGATE', target: { name: 'Home' } });
}
