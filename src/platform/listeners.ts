// The listeners of one event.

interface Listeners<T> {
  /** Gives back the function that ends the listening. */
  subscribe: (listener: (value: T) => void) => () => void;
  notify: (value: T) => void;
}

export function listeners<T>(): Listeners<T> {
  const all = new Set<{ listener: (value: T) => void }>();
  return {
    subscribe(listener) {
      // An entry of its own, so that a function that subscribed twice is called twice and ended one by one.
      const entry = { listener };
      all.add(entry);
      return () => {
        all.delete(entry);
      };
    },
    notify(value) {
      for (const { listener } of Array.from(all)) listener(value);
    },
  };
}
