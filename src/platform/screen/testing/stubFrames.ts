// A browser's frames and clock on fake timers, for tests of what moves. Take back with `useRealTimers`, `unstubAllGlobals`.
import { vi } from 'vitest';

const FRAME = 16; // ms

export function stubFrames(): void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  vi.stubGlobal('requestAnimationFrame', (draw: FrameRequestCallback) =>
    setTimeout(() => draw(performance.now()), FRAME),
  );
  vi.stubGlobal('cancelAnimationFrame', clearTimeout);
  vi.stubGlobal('document', { visibilityState: 'visible' });
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
}
