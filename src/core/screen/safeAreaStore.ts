// What screens keep free at the window's edges: for the system, and for the tab bar.
import { makeAutoObservable } from 'mobx';
import type { Insets } from '#platform/device/device.ts';
import { tabBarContentInset } from './tabBarMetrics.ts';

export class SafeAreaStore implements Insets {
  /** A usual status bar, until the device has told its insets. */
  top = 24;
  bottom = 0;
  left = 0;
  right = 0;
  /** In a wide window the tabs stand in a rail at the side. */
  tabBarAtSide = false;

  constructor() {
    makeAutoObservable(this);
  }

  get tabBarHeight(): number {
    return this.tabBarAtSide ? this.bottom : tabBarContentInset(this.bottom);
  }

  updateInsets({ top, bottom, left, right }: Insets): void {
    Object.assign(this, { top, bottom, left, right });
  }

  setTabBarAtSide(flag: boolean): void {
    this.tabBarAtSide = flag;
  }
}

export const safeAreaStore = new SafeAreaStore();

export const getInsetBottom = (): number => safeAreaStore.bottom;
