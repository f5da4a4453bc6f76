// The page that the drawer chose. Only while it is in front can a finger pull the drawer in.
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useDrawerContext } from '#shell/services/home/DrawerStore.ts';
import { homePages } from './homePages.tsx';

export const HomeContent = observer(function HomeContent() {
  const drawer = useDrawerContext();
  const isFocused = useIsFocusedNew();
  useLayoutEffect(() => drawer.setSwipeEnabled(isFocused), [drawer, isFocused]);
  const { drawerType, listId } = drawer;
  const Page = homePages[drawerType.type];
  return <Page key={listId ?? drawerType.type} page={drawerType} />;
});
