// The tab about the user: who is signed in, and the way to every setting. A wide window opens most of them beside the list.
import { observer } from 'mobx-react-lite';
import { type ComponentType, useEffect, useEffectEvent, useRef, useState } from 'react';
import { tabBarContentInset } from '#core/screen/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import { rootNavigation, type RootRoutes } from '#services/RootRoutes.ts';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import {
  BellIconFill,
  CloudIconFill,
  FeatureConfigIconFill,
  FeedbackMailIconFill,
  InfoCircleSolidIconFill,
  LockIconFill,
  SoundVolumeIconFill,
  ThemePaletteIconFill,
} from '#ui/icons/filledIcons.ts';
import css from './Mine.module.css';
import { isMinePaneRoute, MineDetailPane, type MinePaneRoute } from './MineDetailPane.tsx';
import { MineHeader } from './MineHeader.tsx';

/**
 * Draws the list of settings and decides where a pressed one opens. SettingList hands its presses
 * to open in Mine, which either keeps the route in paneRoute, for the pane beside the list, or
 * navigates the main stack. In a narrow window paneRoute keeps its value and is merely not shown,
 * so the page is back beside the list when the window widens. useNarrowing watches for the
 * opposite step and carries the open page over to the main stack.
 */
type SettingRoute = MinePaneRoute | 'SetThemePage' | 'LoginPage' | 'QrScannerPage';

interface Entry {
  title: string;
  Icon: ComponentType<{ size?: number; color?: string }>;
  /**
   * Also the React key of the row, and of the whole group for its first entry, so a route should
   * stand in GROUPS just once.
   */
  route: SettingRoute;
}

/**
 * Each inner array becomes one SettingGroup, in this order. None may be empty, because the first
 * entry gives the group its key.
 */
const GROUPS: readonly (readonly Entry[])[] = [
  [
    { title: '主题', Icon: ThemePaletteIconFill, route: 'SetThemePage' },
    { title: '偏好设置', Icon: FeatureConfigIconFill, route: 'FeatureConfigPage' },
    { title: '声音与震动', Icon: SoundVolumeIconFill, route: 'InteractionPage' },
  ],
  [
    { title: '隐私与安全', Icon: LockIconFill, route: 'PrivacyPage' },
    { title: '通知设置', Icon: BellIconFill, route: 'Notification' },
  ],
  [{ title: '同步管理', Icon: CloudIconFill, route: 'SyncManagement' }],
  [
    { title: '反馈建议', Icon: FeedbackMailIconFill, route: 'SuggestionPage' },
    { title: '关于我们', Icon: InfoCircleSolidIconFill, route: 'AboutUs' },
  ],
];

/** Layout pixels, beside an open page. */
const LIST_WIDTH = 360;

export const Mine = observer(function Mine() {
  const { isExpanded } = useWindowClass();
  const [paneRoute, setPaneRoute] = useState<MinePaneRoute | null>(null);
  useNarrowing(isExpanded, paneRoute);

  // In a wide window a second press on the open page closes it: with PrivacyPage open, its own row
  // sets null, while the row of AboutUs switches to that page. SetThemePage, LoginPage and
  // QrScannerPage have no pane screen and go to the main stack at any width.
  const open = (route: SettingRoute) => {
    if (!isExpanded || !isMinePaneRoute(route)) openInMainStack(route);
    else setPaneRoute(route === paneRoute ? null : route);
  };
  const shownBeside = isExpanded ? paneRoute : null;
  return (
    <div className={css.panes}>
      <PaneSizeProvider
        className={css.list}
        style={shownBeside ? { flex: `0 1 ${LIST_WIDTH}px` } : undefined}
      >
        <SettingList open={open} shownBeside={shownBeside} />
      </PaneSizeProvider>
      {shownBeside && <MineDetailPane route={shownBeside} onDismiss={() => setPaneRoute(null)} />}
    </div>
  );
});

/**
 * The cast is for the type checker alone: the route that was passed in is the one navigated to.
 */
const openInMainStack = (route: keyof RootRoutes) => rootNavigation.navigate(route as 'AboutUs');

/** A page that was open beside the list goes on over it when the window gets too narrow for both. */
function useNarrowing(isExpanded: boolean, paneRoute: MinePaneRoute | null): void {
  const isFocused = useIsFocusedNew();
  // The width at the last run of follow, without which a window that has just become narrow looks
  // like one that was narrow before. It starts with the present value, so mounting opens nothing.
  const wasExpanded = useRef(isExpanded);
  // As an effect event it sees the paneRoute and isFocused of the latest render, yet a change of
  // either doesn't run the effect.
  const follow = useEffectEvent((isNowExpanded: boolean) => {
    // Behind another tab or page it would open over what the user sees.
    if (wasExpanded.current && !isNowExpanded && paneRoute && isFocused) openInMainStack(paneRoute);
    // Updated even if nothing was opened. A narrowing behind another tab is therefore not made up
    // for when this tab gets the focus back.
    wasExpanded.current = isNowExpanded;
  });
  useEffect(() => follow(isExpanded), [isExpanded]);
}

interface SettingListProps {
  open: (route: SettingRoute) => void;
  /**
   * Null if no page is open, and also while the window is too narrow to show one.
   */
  shownBeside: MinePaneRoute | null;
}

const SettingList = observer(function SettingList({ open, shownBeside }: SettingListProps) {
  const bottom = useSafeAreaStore((store) => store.bottom);
  return (
    <div className={`scroller ${css.scroller}`} style={{ paddingBottom: bottom + tabBarContentInset(16) }}>
      <MineHeader
        onPressAvatar={() => open('PersonalPage')}
        onPressLogin={() => open('LoginPage')}
        onPressUpdateNickname={() => open('PersonalPage')}
        onPressScan={() => open('QrScannerPage')}
      />
      {GROUPS.map((entries) => (
        <SettingGroup key={entries[0]!.route} style={{ marginTop: 8, borderRadius: 'var(--r-12)' }}>
          {entries.map(({ title, Icon, route }, place) => {
            // True for the rows that would swap the page in the pane; they lose their arrow and
            // get a selected state. With AboutUs open, selected is true for AboutUs, false for
            // PrivacyPage and undefined for SetThemePage, which keeps its arrow.
            const opensBeside = shownBeside !== null && isMinePaneRoute(route);
            return (
              <GenericSettingCell
                key={route}
                title={title}
                renderIcon={() => (
                  <span className={css.icon}>
                    <Icon size={18} color="var(--main)" />
                  </span>
                )}
                showSeparator={place < entries.length - 1}
                showArrow={!opensBeside}
                selected={opensBeside ? route === shownBeside : undefined}
                onPress={() => open(route)}
              />
            );
          })}
        </SettingGroup>
      ))}
    </div>
  );
});
