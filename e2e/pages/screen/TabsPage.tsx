// Tabs with a bar of the page's own.
import { TabNavigator } from '#platform/screen/navigation/TabNavigator.tsx';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import type { TabRoutes } from './Routes.ts';

/**
 * Shows two tabs that print whether they are focused, so a switch can be read from their text.
 * `TabNavigator` hands its pages, names, index and `select` to the child function, which sets the
 * pages above a row of buttons. A press selects by name, while the marked button is found by
 * index.
 */
function Tab({ name }: { name: string }) {
  return <div className="page">{`${name} ${useIsFocusedNew() ? 'focused' : 'covered'}`}</div>;
}

const screens = { First: () => <Tab name="First" />, Second: () => <Tab name="Second" /> };

export function TabsPage() {
  return (
    <TabNavigator<TabRoutes> screens={screens} initial="First">
      {({ pages, names, index, select }) => (
        <div className="fill" style={{ display: 'flex', flexDirection: 'column' }}>
          {pages}
          <div role="tablist">
            {names.map((name, tab) => (
              <button key={name} role="tab" aria-selected={tab === index} onClick={() => select(name)}>
                {name}
              </button>
            ))}
          </div>
        </div>
      )}
    </TabNavigator>
  );
}
