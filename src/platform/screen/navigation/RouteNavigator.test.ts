/*
 * Drives real navigators with plain actions, without React or a page, and compares the names of
 * the routes they then hold. Single stacks come first, then a stack with tabs hung inside it, then
 * the typed commands of a ref. Each test builds its own navigators, so no state passes between
 * them, though route keys go on counting and are therefore read from the navigator.
 */
import { describe, expect, test, vi } from 'vitest';
import type { NavigationAction } from './navigationAction.ts';
import { NavigationRef } from './NavigationCommands.ts';
import { RouteNavigator } from './RouteNavigator.ts';

interface Routes {
  HomeTab: undefined;
  Task: { id: string };
  About: undefined;
}

const navigate = (name: string, params?: object): NavigationAction => ({
  type: 'NAVIGATE',
  target: { name, params },
});
/**
 * Without `startIndex` the last name is in front. The routes start without params, even `Task`.
 */
const stackOf = (...start: string[]) =>
  new RouteNavigator({
    kind: 'stack',
    names: ['HomeTab', 'Task', 'About'],
    start: start.map((name) => ({ name })),
  });
const shown = (navigator: RouteNavigator) => navigator.state.routes.map(({ name }) => name).join(' > ');

describe('a stack', () => {
  // The start column is split at spaces, lowest page first. `Task` with an id differs from the
  // param-less `Task` in front, so a second one opens.
  test.each<[start: string, action: NavigationAction, end: string]>([
    ['HomeTab', navigate('Task', { id: 'a' }), 'HomeTab > Task'],
    ['HomeTab About', navigate('About'), 'HomeTab > About'],
    ['HomeTab Task', navigate('Task', { id: 'another' }), 'HomeTab > Task > Task'],
    ['HomeTab About', { type: 'PUSH', target: { name: 'About' } }, 'HomeTab > About > About'],
    ['HomeTab Task About', { type: 'GO_BACK' }, 'HomeTab > Task'],
    ['HomeTab Task About', { type: 'POP_TO_TOP' }, 'HomeTab'],
    ['HomeTab Task', { type: 'RESET', targets: [{ name: 'HomeTab' }, { name: 'About' }] }, 'HomeTab > About'],
  ])('%s after %j shows %s', (start, action, end) => {
    const stack = stackOf(...start.split(' '));
    stack.dispatch(action);
    expect(shown(stack)).toBe(end);
  });

  test('a page that asks twice to close takes no other page along', () => {
    const stack = stackOf('HomeTab', 'Task', 'About');
    // Read before the first dispatch: afterwards `front` is Task, and the second request would
    // close that.
    const source = stack.front.key;
    stack.dispatch({ type: 'GO_BACK', source });
    stack.dispatch({ type: 'GO_BACK', source });
    expect(shown(stack)).toBe('HomeTab > Task');
  });

  test('a covered page can change what it shows, and go', () => {
    const stack = stackOf('HomeTab', 'Task', 'About');
    const { key } = stack.state.routes[1]!;
    stack.setParams(key, { id: 'another' });
    expect(stack.state.routes[1]).toEqual({ key, name: 'Task', params: { id: 'another' } });
    stack.dropOut(key);
    // About is in front by now, so this call changes nothing.
    stack.dropOut(stack.front.key);
    expect(shown(stack)).toBe('HomeTab > About');
  });
});

/** The tabs inside the lowest page of a stack. */
function tabsIn(root: RouteNavigator): RouteNavigator {
  const routeKey = root.state.routes[0]!.key;
  const start = [{ name: 'Home' }, { name: 'Week' }];
  // The link upwards, for actions and focus; `adopt` adds the one downwards, which `deepest` and
  // the search for a name need.
  const parent = { navigator: root, routeKey };
  const tabs = new RouteNavigator({ kind: 'tabs', names: ['Home', 'Week'], start, startIndex: 0, parent });
  root.adopt(routeKey, tabs);
  return tabs;
}

describe('a tree', () => {
  test('a tab opens pages of the stack around it, and is found again below them', () => {
    const root = stackOf('HomeTab');
    const tabs = tabsIn(root);
    const home = tabs.front.key;
    tabs.dispatch(navigate('About'));
    // Home is still the front tab, but its page in the root is covered, so it has no focus.
    expect([shown(root), tabs.isFocused(home)]).toEqual(['HomeTab > About', false]);

    // The root doesn't name Week itself; it finds it through its child, cuts its pages down to
    // HomeTab and passes the action on.
    root.dispatch(navigate('Week'));
    expect([shown(root), root.deepest.front.name]).toEqual(['HomeTab', 'Week']);
  });

  test('what nobody in an independent tree can handle goes to its owner', () => {
    const pane = stackOf('HomeTab');
    const onUnhandled = vi.fn<(action: NavigationAction) => void>();
    pane.handOver(onUnhandled);
    pane.dispatch({ type: 'GO_BACK' });
    pane.dispatch(navigate('Elsewhere'));
    expect(onUnhandled.mock.calls.map(([{ type }]) => type)).toEqual(['GO_BACK', 'NAVIGATE']);
  });
});

test('a wrong route or missing parameters do not compile', () => {
  const { navigate: go, attach, getCurrentRoute } = new NavigationRef<Routes>();
  attach(stackOf('HomeTab'));
  go('Task', { id: 'a' });
  expect(getCurrentRoute()).toMatchObject({ name: 'Task', params: { id: 'a' } });
  // @ts-expect-error there is no such route
  go('Tsak', { id: 'a' });
  // @ts-expect-error the task's id is missing
  go('Task');
});
