/*
 * Drives a `DialogStore` without any screen: the tests call `onDidHide` themselves where a host
 * would report the end of the way out, and mark sheets as presented or dismissed to make a dialog
 * wait. What they check is when callbacks run and which content stands at that moment.
 */
import { beforeEach, expect, test } from 'vitest';
import { markSheetDismissed, markSheetPresented } from '#ui/overlays/sheetRegistry.ts';
import { DialogStore } from './DialogStore.ts';

let store: DialogStore;
let told: string[];
/**
 * Reads the title when the callback runs, not when it is made, so each entry shows whether the
 * content had been cleared by then.
 */
const tell = (event: string) => () => void told.push(`${event}, ${store.content.title ?? 'empty'}`);
const settle = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => {
  store = new DialogStore();
  told = [];
});

test('a dialog goes, then the callback runs, then comes what the callback asks for', () => {
  store.show({ title: 'first' });
  store.hide(() => {
    tell('deleted')();
    store.show({ title: 'second' });
  });
  expect([store.visible, store.content.title, told]).toEqual([false, 'first', []]);
  store.onDidHide();
  expect([store.visible, store.content.title, told]).toEqual([true, 'second', ['deleted, empty']]);
});

test('a dialog that takes the place of a leaving one loses none of its callbacks', () => {
  store.show({ title: 'first' });
  store.hide(tell('deleted'));
  // A second `hide` without a callback must not drop the one already waiting.
  store.hide();
  store.show({ title: 'second' });
  expect([store.visible, store.content.title, told]).toEqual([true, 'second', ['deleted, first']]);
  store.hide();
  store.onDidHide();
  // The dialog has left the screen, so no `onDidHide` will follow and the callback runs at once.
  store.hide(tell('nothing to wait for'));
  expect(told).toEqual(['deleted, first', 'nothing to wait for, empty']);
});

test('it waits until the last sheet has gone; the last one asked for comes, unless it was called off', async () => {
  // The registry outlives the store of a test, so each sheet presented here has to be dismissed
  // again.
  markSheetPresented();
  markSheetPresented();
  store.show({ title: 'first' });
  store.show({ title: 'second' });
  markSheetDismissed();
  await settle();
  expect(store.visible).toBe(false);
  markSheetDismissed();
  await settle();
  expect([store.visible, store.content.title]).toEqual([true, 'second']);

  markSheetPresented();
  store.show({ title: 'third' });
  // Calls off the third while it still waits; "second" stays as content because `onDidHide` is
  // never called here.
  store.hide();
  markSheetDismissed();
  await settle();
  expect([store.visible, store.content.title]).toEqual([false, 'second']);
});
