// All that there is of the app until the user has agreed to the terms.
import { useEffect } from 'react';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import type { RootRoutes } from '#shell/services/RootRoutes.ts';
import { CommonWebPage } from './CommonWebPage.tsx';
import { PrivacyHome } from './PrivacyHome.tsx';
import { hideSplash } from './hideSplash.ts';

export interface PrivacyRoutes extends Pick<RootRoutes, 'CommonWebPage'> {
  PrivacyHome: undefined;
}

const screens = { PrivacyHome, CommonWebPage };
const START = [{ name: 'PrivacyHome' }] as const;

export function PrivacyStack() {
  useEffect(() => hideSplash(), []);
  return <StackNavigator<PrivacyRoutes> screens={screens} start={START} />;
}
