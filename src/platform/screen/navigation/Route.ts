// Routes are data: a name and parameters say what to open, a key tells two pages of the same name apart. The types make a wrong
// name, or missing parameters, fail to compile.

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

/** `Routes` gives each name its parameters: interface Routes { TaskDetail: { taskid: string }; AboutUs: undefined } */
export type RouteName<Routes> = keyof Routes & string;

/** A name with its parameters, which may be left out where the route needs none. */
export type RouteArguments<Routes, Name extends RouteName<Routes>> = Name extends unknown
  ? undefined extends Routes[Name]
    ? [name: Name, params?: Routes[Name]]
    : [name: Name, params: Routes[Name]]
  : never;

export type TargetOf<Routes> = {
  [Name in RouteName<Routes>]: RouteTarget & { name: Name } & (undefined extends Routes[Name]
      ? { params?: Routes[Name] }
      : { params: Routes[Name] });
}[RouteName<Routes>];

export type RouteOf<Routes, Name extends RouteName<Routes>> = Route & { name: Name; params: Routes[Name] };
