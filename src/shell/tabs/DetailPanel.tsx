// In a wide window, shows a task or a diary day beside the tabs: as a column of its own, or over them where room is short.
import { compareStructural } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { useLayer } from '#platform/screen/layers/layers.ts';
import { Presence, type Ways } from '#platform/screen/motion/Presence.tsx';
import type { NavigationAction } from '#platform/screen/navigation/navigationAction.ts';
import { NavigationRef } from '#platform/screen/navigation/NavigationCommands.ts';
import type { TargetOf } from '#platform/screen/navigation/Route.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { PaneDismissProvider } from '#services/NavBar.tsx';
import {
  detailPanelStore,
  openAsPage,
  type DetailPanelRoutes,
  type DetailPanelTarget,
} from '#services/openDetail.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { NAV_RAIL_WIDTH } from '#ui/controls/layoutWidths.ts';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import css from './DetailPanel.module.css';
import { detailScreens } from './detailScreens.tsx';

const AS_COLUMN: Ways = { in: 'fadeIn', out: 'fadeOut', inTiming: 180, outTiming: 0 };
const AS_OVERLAY: Ways = { in: 'slideInRight', out: 'slideOutRight', inTiming: 260, outTiming: 220 };

/** Layout pixels. As an overlay it leaves a strip of the tabs to go back to. */
const getPanelWidth = (window: number, isColumn: boolean): number =>
  Math.round(
    isColumn ? Math.min(480, Math.max(360, window * 0.36)) : Math.min(440, window - NAV_RAIL_WIDTH - 60),
  );

/** The panel lies over the tabs, not beside them. */
const useIsOverlay = (): boolean => {
  const { isWide, isExpanded } = useWindowClass();
  return isWide && !isExpanded;
};

interface BesidePanelProps {
  children: ReactNode;
}

/** Around the tabs with their bar: under an open panel nothing of them can be reached, by key or screen reader either. */
export const BesidePanel = observer(function BesidePanel({ children }: BesidePanelProps) {
  const isCovered = useIsOverlay() && detailPanelStore.target !== null;
  return (
    <div className={css.beside} inert={isCovered}>
      {children}
    </div>
  );
});

export const DetailPanel = observer(function DetailPanel() {
  const { width: windowWidth, isWide, isExpanded } = useWindowClass();
  const { target } = detailPanelStore;
  const isOpen = target !== null;
  const isOverlay = useIsOverlay();
  // What is on its way out keeps its content.
  const [drawn, setDrawn] = useState(target);
  if (target && target !== drawn) setDrawn(target);

  useLayoutEffect(() => {
    if (isWide) {
      detailPanelStore.setHostMounted(true);
      return;
    }
    const shown = getShownDetail();
    detailPanelStore.setHostMounted(false);
    if (shown) openAsPage(shown);
  }, [isWide]);
  useEffect(() => () => detailPanelStore.setHostMounted(false), []);
  useLayer(isOpen, () => detailPanelStore.close());

  const width = getPanelWidth(windowWidth, isExpanded);
  return (
    <>
      <Presence isShown={isOpen && isOverlay} className={css.scrim}>
        <button type="button" aria-label="关闭详情" onClick={() => detailPanelStore.close()} />
      </Presence>
      <Presence
        isShown={isOpen}
        ways={isOverlay ? AS_OVERLAY : AS_COLUMN}
        className={css.panel}
        data-overlay={isOverlay}
        style={{ width }}
      >
        <PaneSizeProvider className={css.content} initialWidth={width}>
          {drawn && <DetailStack target={drawn} />}
        </PaneSizeProvider>
      </Presence>
    </>
  );
});

const panelNavigation = new NavigationRef<DetailPanelRoutes>();

/** The page that the user sees in the panel, wherever they went there. null: the panel is closed. */
function getShownDetail(): DetailPanelTarget | null {
  const shown = detailPanelStore.target && panelNavigation.getCurrentRoute();
  return shown ? ({ route: shown.name, ...shown.params } as DetailPanelTarget) : detailPanelStore.target;
}

const closePanel = () => detailPanelStore.close();

const toRoute = ({ route, ...params }: DetailPanelTarget) =>
  ({ name: route, params }) as TargetOf<DetailPanelRoutes>;

/** A stack of its own, from which the user can go on, for example from a task to its series. */
function DetailStack({ target }: { target: DetailPanelTarget }) {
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
