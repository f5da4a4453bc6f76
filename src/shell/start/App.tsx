// The root: the gates in front of the app, each of which draws the next when its condition holds, and the toasts over all.
import { Toaster } from '#ui/overlays/Toaster.tsx';
import { CrashBoundary } from './CrashBoundary.tsx';
import { InsecureAddress } from './InsecureAddress.tsx';
import { PrivacyApp } from './PrivacyApp.tsx';

export const App = () => (
  <>
    <CrashBoundary>{isSecureContext ? <PrivacyApp /> : <InsecureAddress />}</CrashBoundary>
    <Toaster />
  </>
);
