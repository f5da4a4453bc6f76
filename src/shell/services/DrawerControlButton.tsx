// Opens and closes the home drawer from a top bar. Beside the sidebar only its room is left.
import { observer } from 'mobx-react-lite';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { UnreadDot } from './UnreadDot.tsx';
import { useAuxPaneVisible } from './useAuxPaneVisible.ts';
import { useDrawerContext } from './useDrawerContext.ts';

export const DrawerControlButton = observer(function DrawerControlButton() {
  const drawer = useDrawerContext();
  if (useAuxPaneVisible()) return <span className="icon-button" />;
  return (
    <button
      type="button"
      className="icon-button flush"
      aria-label="打开侧栏"
      onClick={() => drawer.setShowDrawer(!drawer.showDrawer)}
    >
      <IconFont name="icon_list" size={18} />
      <UnreadDot right={3} />
    </button>
  );
});
