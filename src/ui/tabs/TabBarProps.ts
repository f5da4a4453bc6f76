// What a tab view hands to whatever draws its bar.
import type { ReactNode } from 'react';
import type { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import type { TabBarType } from './TabBarType.ts';

export type RenderTab = (tab: TabDescriptor, activeTab: number) => ReactNode;

interface TabDescriptor {
  /** The place among the tabs, from 0. */
  index: number;
  title: string;
  /** Draws the label in place of the plain title. */
  renderTab?: RenderTab;
}

export interface TabBarProps {
  tabs: readonly TabDescriptor[];
  activeTab: number;
  onPressTabButton: (index: number) => void;
  /** The position of the pages, in pages; it changes with every frame of a turn. */
  scrollXRatio: AnimatedValue;
  type?: TabBarType;
  tabBarBackgroundColor?: string;
}
