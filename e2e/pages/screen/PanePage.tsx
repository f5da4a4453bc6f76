// A detail pane with a tree of its own beside the page: what it cannot open, the main stack opens.
import { useEffect, useState } from 'react';
import { Presence } from '#platform/screen/motion/Presence.tsx';
import type { ScreenProps, ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { useIsFocusedNew, useNavigation } from '#platform/screen/navigation/useNavigation.ts';
import type { PaneRoutes, Routes } from './Routes.ts';

/** Lies below the detail, so that "back" from there closes the pane. */
function PaneRoot({ route }: ScreenProps<PaneRoutes, 'PaneRoot'>) {
  // Comes from the start entry in `PanePage` and sets its `isOpen` to false.
  const { close } = route.params;
  const isFocused = useIsFocusedNew();
  // The stack starts with a detail above this root, so focus comes here once the details are gone.
  // Closing changes the state of a component further up, which must not happen during render,
  // hence the effect.
  useEffect(() => {
    if (isFocused) close();
  }, [close, isFocused]);
  return null;
}

function Detail({ navigation, route }: ScreenProps<PaneRoutes, 'Detail'>) {
  // The `navigation` prop is typed for the pane's routes, which have no "Number"; this one is
  // typed for the main stack's.
  const main = useNavigation<Routes>();
  return (
    <div className="page">
      <h1>{`Detail ${route.params.id}`}</h1>
      <button onClick={() => navigation.navigate('Detail', { id: `${route.params.id}+` })}>Series</button>
      <button onClick={() => main.navigate('Number', { value: 7 })}>Full screen</button>
      <button onClick={navigation.goBack}>Close</button>
    </div>
  );
}

/**
 * Kept outside the component, so each render passes the same table.
 */
const screens: ScreenTable<PaneRoutes> = { PaneRoot, Detail };

export function PanePage({ navigation }: ScreenProps<Routes, 'Pane'>) {
  // Opened by the button and closed from within: "Close" on the first detail uncovers `PaneRoot`,
  // which calls `close`.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <div className="page">
      <button onClick={() => setIsOpen(true)}>Open pane</button>
      <Presence isShown={isOpen} ways={{ in: 'slideInRight', out: 'slideOutRight' }}>
        <div style={{ position: 'relative', height: 400 }}>
          <StackNavigator<PaneRoutes>
            isIndependent
            transition="none"
            screens={screens}
            start={[
              { name: 'PaneRoot', params: { close: () => setIsOpen(false) } },
              { name: 'Detail', params: { id: 'a' } },
            ]}
            onUnhandled={navigation.dispatch}
          />
        </div>
      </Presence>
    </div>
  );
}
