// A page for developers and browser tests: every unit of the screen layer, as a screen would use it.
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { NavigationRef } from '#platform/screen/navigation/NavigationCommands.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import '#ui/theme/tokens.css';
import '#ui/theme/base.css';
import { DragPage } from './DragPage.tsx';
import { DrawerPage } from './DrawerPage.tsx';
import { HomePage } from './HomePage.tsx';
import { KeyboardPage } from './KeyboardPage.tsx';
import { NumberPage } from './NumberPage.tsx';
import { PagerPage } from './PagerPage.tsx';
import { PanePage } from './PanePage.tsx';
import type { Routes } from './Routes.ts';
import { TabsPage } from './TabsPage.tsx';
import { ZoomPage } from './ZoomPage.tsx';
import './page.css';

/**
 * Mounts the screen test page: one stack navigator with a table of its screens, started at Home.
 * The navigation ref also hangs on `window`, so a script outside React can steer the same stack.
 */
declare global {
  interface Window {
    navigationRef: NavigationRef<Routes>;
  }
}
// Has to exist before the render below, which passes this very object to the navigator.
window.navigationRef = new NavigationRef<Routes>();

// In development, StrictMode sets effects up, tears them down and sets them up again, so the
// screens' listeners need cleanups that really undo them.
createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <StackNavigator<Routes>
      screens={{
        Home: HomePage,
        Number: { component: NumberPage, transition: 'fade' },
        Pager: PagerPage,
        Drawer: DrawerPage,
        Tabs: TabsPage,
        Pane: PanePage,
        Drag: DragPage,
        Zoom: ZoomPage,
        Keyboard: KeyboardPage,
      }}
      start={[{ name: 'Home' }]}
      navigationRef={window.navigationRef}
    />
  </StrictMode>,
);
