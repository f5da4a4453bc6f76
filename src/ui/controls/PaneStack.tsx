// The detail beside a list: a stack of pages of its own, as large as its pane.
import type { CSSProperties } from 'react';
import { useLayer } from '#platform/screen/layers/layers.ts';
import type { NavigationAction } from '#platform/screen/navigation/navigationAction.ts';
import type { TargetOf } from '#platform/screen/navigation/Route.ts';
import type { ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { usePaneDismiss } from '#services/NavBar.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { PaneSizeProvider } from './PaneSizeProvider.tsx';

interface PaneStackProps<Routes> {
  screens: ScreenTable<Routes>;
  /** The one page at the start. Another page or other parameters start the stack afresh. */
  route: TargetOf<Routes>;
  style?: CSSProperties;
}

export function PaneStack<Routes>({ screens, route, style }: PaneStackProps<Routes>) {
  return (
    <PaneSizeProvider style={style}>
      {/* It stands first, so that "back" closes the pages that the user opened in the pane before the pane. */}
      <DismissLayer />
      <StackNavigator<Routes>
        key={`${route.name}:${JSON.stringify(route.params ?? {})}`}
        screens={screens}
        start={[route]}
        transition="none"
        isIndependent
        onUnhandled={openInMainStack}
      />
    </PaneSizeProvider>
  );
}

/** "Back" closes the pane as long as the user sees it. */
function DismissLayer() {
  const dismiss = usePaneDismiss();
  useLayer(useIsFocusedNew() && dismiss !== null, () => dismiss!());
  return null;
}

/** Pages that the pane does not know open over everything. */
function openInMainStack(action: NavigationAction): void {
  if ('target' in action) rootNavigation.dispatch(action);
}
