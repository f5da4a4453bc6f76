// Keeps a fault in a screen from leaving an empty window, and reports it.
import { Component, type ReactNode } from 'react';
import { CrashFallbackClass } from '#core/diagnostics/CrashFallbackClass.ts';
import { isNetworkRelated } from '#core/diagnostics/isNetworkRelated.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { hideSplash } from './hideSplash.ts';

interface CrashBoundaryProps {
  children: ReactNode;
}

export class CrashBoundary extends Component<CrashBoundaryProps, { hasCrashed: boolean }> {
  override state = { hasCrashed: false };

  /**
   * React calls this when something below throws while rendering; the returned state makes the
   * next render show the fallback.
   */
  static getDerivedStateFromError() {
    return { hasCrashed: true };
  }

  override componentDidCatch(error: unknown): void {
    // Network faults are left out of the report but still lead to the fallback.
    if (!isNetworkRelated(error)) CrashFallbackClass.captureFatal(error);
    // The fault may come before any screen has taken the splash away, which would then cover the
    // retry button.
    hideSplash();
  }

  override render(): ReactNode {
    // Nothing sets the flag back, so the way out is the reload.
    if (!this.state.hasCrashed) return this.props.children;
    return (
      <InitLoadingScreen message="应用出错了，您的数据不受影响" showRetry onRetry={() => location.reload()} />
    );
  }
}
