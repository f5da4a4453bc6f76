// A settings page beside the list of the profile tab. Its "back" closes it; what it leads to may open over everything.
import { PaneDismissProvider } from '#services/NavBar.tsx';
import { onDemand } from '#services/onDemand.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { PaneStack } from '#ui/controls/PaneStack.tsx';
import css from './MineDetailPane.module.css';

/** They are pages of the main stack as well. */
export const minePaneScreens = {
  PersonalPage: onDemand(async () => (await import('./PersonalPage.tsx')).PersonalPage),
  PrivacyPage: onDemand(async () => (await import('#diary/lock/privacyPages.tsx')).PrivacyPage),
  Notification: onDemand(async () => (await import('#settings/preferences/Notification.tsx')).Notification),
  FeatureConfigPage: onDemand(
    async () => (await import('#settings/preferences/FeatureConfigPage.tsx')).FeatureConfigPage,
  ),
  InteractionPage: onDemand(
    async () => (await import('#settings/preferences/InteractionPage.tsx')).InteractionPage,
  ),
  SyncManagement: onDemand(
    async () => (await import('#settings/preferences/SyncManagement.tsx')).SyncManagement,
  ),
  SuggestionPage: onDemand(
    async () => (await import('#settings/feedback/SuggestionPage.tsx')).SuggestionPage,
  ),
  AboutUs: onDemand(async () => (await import('#settings/about/AboutUs.tsx')).AboutUs),
};

/**
 * Derived from the keys above, so a screen added there widens this type and the check below with
 * it.
 */
export type MinePaneRoute = keyof typeof minePaneScreens;

/**
 * Looks at own keys, so an inherited name such as toString doesn't pass for a route. PrivacyPage
 * gives true, SetThemePage false. After a true result the compiler accepts the name as a route of
 * the pane.
 */
export const isMinePaneRoute = (name: string): name is MinePaneRoute => Object.hasOwn(minePaneScreens, name);

interface MineDetailPaneProps {
  /**
   * Comes from the state of Mine, which changes it when another row is pressed.
   */
  route: MinePaneRoute;
  onDismiss: () => void;
}

/**
 * The pane can't remove itself: onDismiss goes to the provider around the stack, and in Mine it
 * clears the route, after which the pane is no longer rendered. Pick limits the stack's routes to
 * those that have a screen in minePaneScreens.
 */
export const MineDetailPane = ({ route, onDismiss }: MineDetailPaneProps) => (
  <PaneDismissProvider onDismiss={onDismiss}>
    <div className={css.pane}>
      <PaneStack<Pick<RootRoutes, MinePaneRoute>>
        screens={minePaneScreens}
        route={{ name: route }}
        style={{ flex: 1 }}
      />
    </div>
  </PaneDismissProvider>
);
