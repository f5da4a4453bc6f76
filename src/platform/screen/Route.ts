// Routes are data: a name and parameters say what to open, a key tells two pages of the same name apart.

export interface RouteTarget {
  readonly name: string;
  readonly params?: object;
}

/** One page of a stack, or one tab. */
export interface Route extends RouteTarget {
  readonly key: string;
}

let serial = 0;

export function makeRoute({ name, params }: RouteTarget): Route {
  serial += 1;
  return { key: `${name}-${serial}`, name, params };
}
