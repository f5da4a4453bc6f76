// The user's anniversaries with the days that are left to each: a page of the home tab, and one of its own.
import { useRef } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { HomeNavBar } from '#services/home/HomeNavBar.tsx';
import { NavBar } from '#services/NavBar.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useUser } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { BottomDraggableBox } from '#ui/controls/BottomDraggableBox.tsx';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { PaneSizeProvider, usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { AnniversarySettingModal } from './AnniversarySettingModal.tsx';
import css from './AnniversaryScene.module.css';
import { CurrentAnniverysary } from './CurrentAnniverysary.tsx';
import { toSortAnniversary } from './daysUntilDate.ts';

/**
 * The page of its own leaves `isHome` at false and so gets the bar with the settings button.
 */
export const AnniversaryPage = screenObserver(BaseStore, () => <AnniversaryScene />);

/**
 * The list and the button both lie inside `PaneSizeProvider`, because `AddButton` asks
 * `usePaneSize` for the height of this area. Moved outside, it would no longer be measured against
 * the area that it lies in.
 */
export const AnniversaryScene = ({ isHome = false }: { isHome?: boolean }) => (
  <>
    {isHome ? <HomeNavBar /> : <NavBarWithSettings />}
    <PaneSizeProvider className={css.area}>
      <Anniversaries />
      <AddButton />
    </PaneSizeProvider>
  </>
);

/**
 * The sheet is a sibling of the bar and is opened through the ref, so opening the settings needs
 * no state and no new render here.
 */
function NavBarWithSettings() {
  const settings = useRef<SheetHandle>(null);
  return (
    <>
      <NavBar
        title="纪念日"
        renderRightView={() => (
          <button
            type="button"
            className="icon-button flush"
            aria-label="设置"
            onClick={() => void settings.current?.present()}
          >
            <IconFont name="icon_more" size={28} />
          </button>
        )}
      />
      <CommonTrueSheet ref={settings} label="设置">
        <AnniversarySettingModal />
      </CommonTrueSheet>
    </>
  );
}

/** Layout pixels. */
const ROOM_BELOW_BUTTON = 60;
/**
 * Used for the padding under the list, not to size the button: `Anniversaries` leaves 60 + 50 =
 * 110 pixels, and adds the margin and the tab bar to that. If the button grows, this has to
 * follow.
 */
const BUTTON_HEIGHT = 50;

/**
 * Navigates without an `aid`, which makes the editor start a new anniversary. The empty view and
 * the button share it.
 */
const addAnniversary = () => rootNavigation.navigate('AnniversaryCreatePage');

/**
 * Rows are keyed by `_id`, so a card keeps its own state when a new day or an edit changes the
 * order. Pressing a card passes its `_id` on as `aid`, which opens the same editor for changing.
 */
function Anniversaries() {
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  const anniversaries = useSortedAnniversaries();
  if (anniversaries.length === 0)
    return (
      <div className={css.empty} style={{ paddingBottom: tabBarHeight }}>
        <EmptyView height="100%" tips="没有纪念日，快去添加吧!" onPress={addAnniversary} />
      </div>
    );
  // So that the last row can be read beside the button.
  const paddingBottom = ROOM_BELOW_BUTTON + BUTTON_HEIGHT + MARGIN_16 + tabBarHeight;
  return (
    <div className={`scroller ${css.list}`}>
      <ReadableWidth style={{ padding: `0 ${MARGIN_16}px ${paddingBottom}px` }}>
        <ul>
          {anniversaries.map((anniversary) => (
            <li key={anniversary._id} className={css.item}>
              <CurrentAnniverysary
                anniversary={anniversary}
                showSwipe
                onPress={({ _id }) => rootNavigation.navigate('AnniversaryCreatePage', { aid: _id })}
              />
            </li>
          ))}
        </ul>
      </ReadableWidth>
    </div>
  );
}

/** The counts change with the day. */
function useSortedAnniversaries() {
  // Narrowed to the anniversaries that the current user created, before anything is converted or
  // sorted.
  const own = activeObjects(useDatabase(), Anniversary).filtered('createdBy == $0', useUser());
  const anniversaries = useResults(own);
  // Called for the new render alone, its result is not used. The sorting below runs in the render,
  // so a new day also brings the rows into their new order.
  useTodayUpdateContext();
  // The cards take plain objects, so the records are converted first and the sorting works on the
  // converted ones.
  return toSortAnniversary(anniversaries.items.map((anniversary) => toJSONPure(anniversary)));
}

/**
 * Stands above the tab bar by the same `ROOM_BELOW_BUTTON` that the padding of the list counts
 * with. A change to one side alone would let the button cover the last row.
 */
function AddButton() {
  const { height } = usePaneSize();
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  return (
    <BottomDraggableBox
      height={height}
      bottom={ROOM_BELOW_BUTTON + tabBarHeight}
      accessibilityLabel="添加纪念日"
      onPress={addAnniversary}
    />
  );
}
