// The pop-up menu beside the button that asked for it. A new one takes the place of another.
import type { ReactNode } from 'react';
import type { VKFloatingViewPosition } from '#core/constants.ts';
import type { Frame } from '#platform/screen/window/measureInWindow.ts';

export interface FloatingRequest {
  /** The button's place in the window. */
  from: Frame;
  position: VKFloatingViewPosition;
  /** Pixels to the right and down, whatever the side. */
  offsetX?: number;
  offsetY?: number;
  renderContent: () => ReactNode;
}

/** What draws the menu; it lies over all screens. */
interface FloatingHost {
  show(request: FloatingRequest): void;
  hide(): void;
}

class FloatingManager {
  #host: FloatingHost | null = null;

  setPortalRef(host: FloatingHost | null): void {
    this.#host = host;
  }

  show(request: FloatingRequest): void {
    this.#host?.show(request);
  }

  hide(): void {
    this.#host?.hide();
  }
}

export const floatingManager = new FloatingManager();
