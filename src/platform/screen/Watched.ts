// A value that others follow: the shape of everything in the app's surroundings that changes by itself.

export interface Watched<T> {
  current: () => T;
  /** Gives back the function that ends the listening. */
  subscribe: (listener: (value: T) => void) => () => void;
}
