// A port lets a lower layer call upward: it is declared where it is called and filled once by whoever owns the far side.

type Port<T extends object> = Readonly<T> & {
  /** Puts the far side in place; tests fill ports with recording fakes. */
  fill(functions: T): void;
};

/** Using a port that nobody has filled throws an error with the port's name. */
export function port<T extends object>(name: string): Port<T> {
  let filled: T | null = null;
  const fill = (functions: T) => {
    filled = functions;
  };
  return new Proxy({} as Port<T>, {
    get(_, key) {
      if (key === 'fill') return fill;
      if (filled === null) throw new Error(`The port "${name}" was used before it was filled.`);
      return Reflect.get(filled, key, filled) as unknown;
    },
  });
}
