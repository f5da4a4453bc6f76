import { expect, test } from 'vitest';
import { SafeAreaStore } from './safeAreaStore.ts';

test('the tab bar takes its room at the bottom only while it is there', () => {
  const store = new SafeAreaStore();
  expect([store.top, store.tabBarHeight]).toEqual([24, 89]);
  store.updateInsets({ top: 0, bottom: 20, left: 0, right: 0 });
  expect([store.top, store.tabBarHeight]).toEqual([0, 109]);
  store.setTabBarAtSide(true);
  expect(store.tabBarHeight).toBe(20);
});
