// While the user ticks things off, one after the other, their list stays as it is. What is done would else go to its new place
// at once, and the next press would find another row than the one that it aims at.
import { useState } from 'react';
import { listeners } from '#platform/listeners.ts';
import { useWatched } from '#platform/screen/window/useWatched.ts';

/** For lists of live records, whose rows show by themselves that they are done. */
export const useSteady = <Value>(value: Value): Value => useLastUntilPause(value, (last) => last);

/** For lists of copies: the new ones, in the old order. One more or one less makes it another list. */
export const useSteadyOrder = <Item>(
  items: readonly Item[],
  keyOf: (item: Item) => string,
): readonly Item[] => useLastUntilPause(items, (last) => inOrderOf(last, items, keyOf));

function useLastUntilPause<Value>(value: Value, whileTicking: (last: Value) => Value): Value {
  const isTicking = useWatched(ticking);
  const [shown] = useState(() => new Shown(value));
  return shown.next(isTicking ? whileTicking : () => value);
}

/** What a list has shown last. */
class Shown<Value> {
  #value: Value;

  constructor(value: Value) {
    this.#value = value;
  }

  next(after: (last: Value) => Value): Value {
    this.#value = after(this.#value);
    return this.#value;
  }
}

function inOrderOf<Item>(last: readonly Item[], items: readonly Item[], keyOf: (item: Item) => string) {
  const byKey = new Map(items.map((item) => [keyOf(item), item]));
  const steady = last.flatMap((item) => byKey.get(keyOf(item)) ?? []);
  if (steady.length !== last.length || steady.length !== items.length) return items;
  return steady.every((item, place) => item === last[place]) ? last : steady;
}

/** Milliseconds after the last tick. */
const PAUSE = 700;

const { subscribe, notify } = listeners<boolean>();
let isTicking = false;
let pause: ReturnType<typeof setTimeout> | undefined;
const ticking = { current: () => isTicking, subscribe };

function set(value: boolean): void {
  isTicking = value;
  notify(value);
}

/** The mark of a task counts a double press as one, and tells itself by that. */
function onClick({ target }: MouseEvent): void {
  if (!(target as Element).closest('[data-one-press]')) return;
  clearTimeout(pause);
  pause = setTimeout(() => set(false), PAUSE);
  set(true);
}
if (typeof window !== 'undefined') addEventListener('click', onClick, { capture: true });
