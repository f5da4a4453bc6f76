// The types that make a wrong route name, or missing parameters, fail to compile. `Routes` gives each name its
// parameters: interface Routes { TaskDetail: { taskid: string }; AboutUs: undefined }
import type { Route, RouteTarget } from './Route.ts';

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
