// The root: the gates in front of the app, each of which draws the next when its condition holds, and the toasts over all.
import { Component, type ReactNode } from 'react';
import { CrashFallbackClass, isNetworkRelated } from '#core/diagnostics/CrashFallbackClass.ts';
import { hideSplash } from '#shell/effects/hideSplash.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { Toaster } from '#ui/overlays/Toaster.tsx';
import { InsecureAddress } from './DatabaseObstacle.tsx';
import { PrivacyApp } from './PrivacyApp.tsx';

export const App = () => (
  <>
    <CrashBoundary>{isSecureContext ? <PrivacyApp /> : <InsecureAddress />}</CrashBoundary>
    <Toaster />
  </>
);

interface CrashBoundaryProps {
  children: ReactNode;
}

/** Keeps a fault in a screen from leaving an empty window, and reports it. */
class CrashBoundary extends Component<CrashBoundaryProps, { hasCrashed: boolean }> {
  override state = { hasCrashed: false };

  static getDerivedStateFromError() {
    return { hasCrashed: true };
  }

  override componentDidCatch(error: unknown): void {
    if (!isNetworkRelated(error)) CrashFallbackClass.captureFatal(error);
    hideSplash();
  }

  override render(): ReactNode {
    if (!this.state.hasCrashed) return this.props.children;
    return (
      <InitLoadingScreen message="应用出错了，您的数据不受影响" showRetry onRetry={() => location.reload()} />
    );
  }
}
