// Which component shows which route. The shell writes the table.
import type { ComponentType } from 'react';
import type { ScreenNavigation } from './NavigationCommands.ts';
import type { RouteName, RouteOf } from './Route.ts';

/** How a page comes and goes: from the right, by fading, or at once. */
export type Transition = 'slide' | 'fade' | 'none';

/** What every screen component is given. */
export interface ScreenProps<Routes, Name extends RouteName<Routes> = RouteName<Routes>> {
  navigation: ScreenNavigation<Routes>;
  route: RouteOf<Routes, Name>;
}

interface ScreenEntry<Props> {
  readonly component: ComponentType<Props>;
  readonly transition: Transition;
}

/** A component alone moves like the others of its stack. */
export type ScreenTable<Routes> = {
  readonly [Name in RouteName<Routes>]:
    | ComponentType<ScreenProps<Routes, Name>>
    | ScreenEntry<ScreenProps<Routes, Name>>;
};

/** What the drawing side needs to know, where the types of the single routes no longer matter. */
export type AnyScreen = ComponentType<ScreenProps<unknown>>;

export function screenEntry<Routes>(
  screens: ScreenTable<Routes>,
  name: string,
  transition: Transition,
): ScreenEntry<ScreenProps<unknown>> {
  const entry: object = screens[name as RouteName<Routes>];
  if ('component' in entry) return entry as ScreenEntry<ScreenProps<unknown>>;
  return { component: entry as AnyScreen, transition };
}
