// The main stack, for code outside its screens that knows the routes.
import { NavigationRef } from '#platform/screen/NavigationRef.ts';
import type { RootRoutes } from './RootRoutes.ts';

export const rootNavigation = new NavigationRef<RootRoutes>();
