// Pop-up menus beside the button that asked for them, one for each id.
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

/** What draws the menus; it lies over all screens. */
interface FloatingHost {
  add(id: string, request: FloatingRequest): void;
  remove(id: string): void;
}

const DEFAULT_ID = 'default';

class FloatingManager {
  #host: FloatingHost | null = null;

  setPortalRef(host: FloatingHost | null): void {
    this.#host = host;
  }

  /** Replaces a menu of the same id. */
  show(request: FloatingRequest, id = DEFAULT_ID): void {
    if (this.#host) this.#host.add(id, request);
    else console.warn('Portal ref not set');
  }

  hide(id = DEFAULT_ID): void {
    this.#host?.remove(id);
  }
}

export const floatingManager = new FloatingManager();
