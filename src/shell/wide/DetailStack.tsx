// The pages of the detail panel: a stack of its own, from which the user can go on, for example from a task to its series.
import { compareStructural } from 'mobx';
import { useEffect } from 'react';
import type { NavigationAction } from '#platform/screen/navigation/navigationAction.ts';
import { NavigationRef } from '#platform/screen/navigation/NavigationCommands.ts';
import type { TargetOf } from '#platform/screen/navigation/Route.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { PaneDismissProvider } from '#shell/services/NavBar.tsx';
import {
  detailPanelStore,
  type DetailPanelRoutes,
  type DetailPanelTarget,
} from '#shell/services/openDetail.ts';
import { rootNavigation } from '#shell/services/RootRoutes.ts';
import { detailScreens } from './detailScreens.tsx';

const panelNavigation = new NavigationRef<DetailPanelRoutes>();

/** The page that the user sees in the panel, wherever they went there. null: the panel is closed. */
export function getShownDetail(): DetailPanelTarget | null {
  const shown = detailPanelStore.target && panelNavigation.getCurrentRoute();
  return shown ? ({ route: shown.name, ...shown.params } as DetailPanelTarget) : detailPanelStore.target;
}

const closePanel = () => detailPanelStore.close();

const toRoute = ({ route, ...params }: DetailPanelTarget) =>
  ({ name: route, params }) as TargetOf<DetailPanelRoutes>;

export function DetailStack({ target }: { target: DetailPanelTarget }) {
  useEffect(() => {
    if (!compareStructural(getShownDetail(), target)) panelNavigation.reset([toRoute(target)]);
  }, [target]);
  return (
    <PaneDismissProvider onDismiss={closePanel}>
      <StackNavigator<DetailPanelRoutes>
        screens={detailScreens}
        start={[toRoute(target)]}
        transition="none"
        navigationRef={panelNavigation}
        isIndependent
        onUnhandled={leavePanel}
      />
    </PaneDismissProvider>
  );
}

/** "Back" from the lowest page closes the panel. Pages that it does not have open over everything. */
function leavePanel(action: NavigationAction): void {
  if ('target' in action) rootNavigation.dispatch(action);
  else closePanel();
}
