// The rows that choose what the home tab shows: its own pages, and the user's lists. In the sidebar of a wide window the
// other tabs stand among them.
import { observer } from 'mobx-react-lite';
import { HomeDrawerType } from '#core/constants.ts';
import { DrawerCell, useDrawerSidebar } from '#services/home/DrawerCell.tsx';
import { useDrawerContext } from '#services/home/DrawerStore.ts';
import { useStores } from '#services/useStores.ts';
import { DraggerListContainer } from './DraggerListContainer.tsx';
import css from './DrawerTaskList.module.css';
import { useChoosePage } from './useChoosePage.ts';

/**
 * As an observer it draws again when the drawer's page or one of the feature switches read below
 * changes.
 */
export const DrawerTaskList = observer(function DrawerTaskList() {
  const drawer = useDrawerContext();
  const sidebar = useDrawerSidebar();
  const { featureConfigStore } = useStores();
  const choosePage = useChoosePage();

  // A plain function, called while the observer renders, so its reads of the store are tracked. As
  // a component defined in here it would be a new type at each render, and its cell would be
  // mounted anew. For a page of type category no row here is marked; the list's own row does that.
  const row = (type: HomeDrawerType, title: string) => (
    <DrawerCell
      title={title}
      testID={`drawer-${type}`}
      isSelected={drawer.drawerType.type === type && (sidebar?.active ?? true)}
      onPress={() => choosePage({ type })}
    />
  );
  // The two switches only hide their rows. They don't change the drawer's page, even if it is the
  // one whose row goes.
  return (
    <nav className={`scroller ${css.list}`}>
      {row(HomeDrawerType.today, '日程')}
      {sidebar && (
        <>
          {sidebar.renderTabRows()}
          <hr className={css.divider} />
        </>
      )}
      {row(HomeDrawerType.collection, '收集箱')}
      {featureConfigStore.showEisenhowerInDrawer && row(HomeDrawerType.eisenhower, '四象限')}
      {featureConfigStore.showAnniversaryInDrawer && row(HomeDrawerType.anniversary, '纪念日')}
      {row(HomeDrawerType.diary, '日记')}
      <hr className={css.divider} />
      <h2 className={css.caption}>我的清单</h2>
      <div className={css.lists}>
        <DraggerListContainer />
      </div>
    </nav>
  );
});
