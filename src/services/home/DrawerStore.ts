// The home drawer: whether it is open, and which page the home tab shows. The page outlives a restart, the rest does not.
import { makeAutoObservable, observableRef } from 'mobx';
import { createContext, useContext } from 'react';
import { HomeDrawerType, type HomeDrawerPage } from '#core/constants.ts';
import { Shared } from '#core/shared/Shared.ts';
import { detailPanelStore } from '#services/openDetail.ts';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';

/** Milliseconds that the drawer gets to move away before a page covers it. */
const HEAD_START = 200;

export class DrawerStore {
  showDrawer = false;
  /** A finger may open it: the home tab is in front. */
  swipeEnabled = false;
  drawerType: HomeDrawerPage = Shared.drawerType ?? { type: HomeDrawerType.today };
  /** Waits until the drawer has closed. */
  private pendingPage: HomeDrawerPage | null = null;

  constructor() {
    makeAutoObservable<this, 'pendingPage'>(this, { drawerType: observableRef, pendingPage: false });
  }

  /** Of the list that the home tab shows, if it shows one. */
  get listId(): string | null {
    const { type, data } = this.drawerType;
    return type === HomeDrawerType.category && typeof data === 'string' ? data : null;
  }

  setShowDrawer(flag: boolean): void {
    this.showDrawer = flag;
  }

  setSwipeEnabled(flag: boolean): void {
    this.swipeEnabled = flag;
  }

  /** A page that takes long to draw would hold up the closing drawer, so it waits; `immediate` is for quick ones. */
  setDrawerType(page: HomeDrawerPage, { immediate = false } = {}): void {
    const mustWait = this.showDrawer && !immediate;
    this.pendingPage = mustWait ? page : null;
    if (!mustWait) this.apply(page);
  }

  /** The drawer has closed and rests. */
  reportClosed(): void {
    if (this.pendingPage) this.apply(this.pendingPage);
    this.pendingPage = null;
  }

  /** The list's action sheet opens with it once, not again after a restart. */
  clearInitShowActionModal(): void {
    if (this.listId && this.drawerType.initShowActionModal) {
      this.apply({ ...this.drawerType, initShowActionModal: false });
    }
  }

  /** Closes the drawer and opens a page. */
  leaveFor(openPage: () => void): void {
    if (this.showDrawer) setTimeout(openPage, HEAD_START);
    else openPage();
    this.showDrawer = false;
  }

  private apply(page: HomeDrawerPage): void {
    this.drawerType = page;
    Shared.updateDrawerType(page);
  }
}

const DrawerContext = createContext(new DrawerStore());

export const DrawerProvider = DrawerContext.Provider;

/** For MobX observers: only what a component reads makes it render again. */
export const useDrawerContext = (): DrawerStore => useContext(DrawerContext);

/** Whether there is room for the wide sidebar beside the tabs. It then takes the drawer's place. For MobX observers. */
export function useAuxPaneVisible(): boolean {
  const { windowClass, isExpanded } = useWindowClass();
  return windowClass === 'large' || (isExpanded && detailPanelStore.target === null);
}
