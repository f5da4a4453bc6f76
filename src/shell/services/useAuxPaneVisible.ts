// Whether there is room for the wide sidebar beside the tabs. It then takes the drawer's place. For MobX observers.
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { detailPanelStore } from './detailPanelStore.ts';

export function useAuxPaneVisible(): boolean {
  const { windowClass, isExpanded } = useWindowClass();
  return windowClass === 'large' || (isExpanded && detailPanelStore.target === null);
}
