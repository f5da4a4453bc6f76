/*
 * Drives a DrawerStore through choosing pages and opening and closing the drawer, then checks the
 * page it shows and the page that reaches key-value storage. Each test starts with a new memory
 * device and a new store, so no page carries over. Storage is polled because the store's methods
 * return nothing that could be awaited.
 */
import { beforeEach, expect, test } from 'vitest';
import { STORAGE_DARWER_TYPE, type HomeDrawerPage } from '#core/constants.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { DrawerStore } from './DrawerStore.ts';

const INBOX: HomeDrawerPage = { type: 'collection' };
const DIARY: HomeDrawerPage = { type: 'diary' };

let drawer: DrawerStore;
const stored = async () => JSON.parse((await device.keyValue.get(STORAGE_DARWER_TYPE)) ?? 'null') as unknown;

beforeEach(() => {
  device.fill(createMemoryDevice());
  // Cleared before the store is made, because the constructor takes its first page from here.
  Shared.drawerType = null;
  drawer = new DrawerStore();
});

test('a page chosen in the open drawer shows when it has closed, the last one if there are several', async () => {
  drawer.setDrawerType(INBOX);
  drawer.setShowDrawer(true);
  drawer.setDrawerType({ type: 'eisenhower' });
  drawer.setDrawerType(DIARY);
  drawer.setShowDrawer(false);
  expect(drawer.drawerType).toEqual(INBOX);
  drawer.reportClosed();
  expect(drawer.drawerType).toEqual(DIARY);
  await expect.poll(stored).toEqual(DIARY);
});

test('a page that need not wait takes the place of one that does', () => {
  drawer.setShowDrawer(true);
  drawer.setDrawerType(DIARY);
  drawer.setDrawerType(INBOX, { immediate: true });
  // The immediate page has already emptied the waiting place, so this finds nothing to apply;
  // otherwise the diary would replace the collection.
  drawer.reportClosed();
  expect(drawer.drawerType).toEqual(INBOX);
});

test('the action sheet of a list opens once, not after a restart', async () => {
  const list = { type: 'category', data: '65e9a3b0c4d2f1a7b8e6d5c4' } as const;
  drawer.setDrawerType({ ...list, initShowActionModal: true });
  drawer.clearInitShowActionModal();
  expect(drawer.listId).toBe(list.data);
  await expect.poll(stored).toEqual({ ...list, initShowActionModal: false });
});
