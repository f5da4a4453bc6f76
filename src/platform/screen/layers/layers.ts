// Everything that "back" can close, in opening order: menus, sheets, dialogs, the drawer, pages.
// The browser's history holds nothing but how many there are, one entry each.
import { useEffect, useEffectEvent } from 'react';
import { endWaysOut } from '#platform/screen/motion/Presence.tsx';
import { modality } from './modality.ts';

/** `false` refuses: the layer stays open and the press is used up. Otherwise the layer must now close. */
type Close = () => boolean | void;

interface LayerOptions {
  /** It lies below everything modal, whichever opened first. */
  isPage?: boolean;
}

interface Layer {
  close: Close;
  /** What was modal in front when it opened, for all but pages. */
  modal: HTMLElement | undefined;
}

const openLayers: Layer[] = [];
/** Our entries up to the current one, and up to the last one that "forward" could reach. */
let depth = 0;
let furthest = 0;
let isTravelling = false;
let isScheduled = false;

/** Brings the history to the number of open layers, once for all changes of a moment. */
function scheduleHistory(): void {
  if (isScheduled) return;
  isScheduled = true;
  queueMicrotask(() => {
    isScheduled = false;
    if (isTravelling) return;
    // Entries that were added without a touch are skipped by the browser's back button, so existing ones are used again.
    const reachable = Math.min(openLayers.length, furthest);
    if (reachable !== depth) {
      isTravelling = true;
      history.go(reachable - depth);
      return;
    }
    while (depth < openLayers.length) history.pushState({ depth: ++depth }, '');
    furthest = Math.max(furthest, depth);
  });
}

function closeTopLayer(): void {
  const top = openLayers.at(-1);
  if (top && top.close() !== false) removeLayer(top);
}

function removeLayer(layer: Layer): void {
  const index = openLayers.indexOf(layer);
  if (index < 0) return;
  openLayers.splice(index, 1);
  scheduleHistory();
}

function onHistoryMoved(event: PopStateEvent): void {
  depth = (event.state as { depth?: number } | null)?.depth ?? 0;
  if (isTravelling) isTravelling = false;
  else if (depth < openLayers.length) {
    closeTopLayer();
    // The swipe from a phone's edge has shown the way back: once is enough.
    if (event.hasUAVisualTransition) requestAnimationFrame(endWaysOut);
  }
  scheduleHistory();
}

function onKeyDown(event: KeyboardEvent): void {
  if (event.key === 'Escape' && !event.isComposing && !event.defaultPrevented) layers.back();
}

function listen(): void {
  depth = (history.state as { depth?: number } | null)?.depth ?? 0;
  furthest = depth;
  addEventListener('popstate', onHistoryMoved);
  addEventListener('keydown', onKeyDown);
  scheduleHistory(); // a reload keeps the history's place but no layer
}
if (typeof window !== 'undefined') listen();

export const layers = {
  /** Gives back the function that takes the layer off when it closes by itself. */
  open(close: Close, { isPage = false }: LayerOptions = {}): () => void {
    const layer = { close, modal: isPage ? undefined : modality.top() };
    // A turned phone may show a page anew, under a sheet that was open before.
    const above = isPage ? openLayers.findIndex(({ modal }) => modal && modality.isOpen(modal)) : -1;
    openLayers.splice(above < 0 ? openLayers.length : above, 0, layer);
    scheduleHistory();
    return () => removeLayer(layer);
  },
  /** What Escape and a phone's back key do. `false`: nothing was open, the key leaves the app. */
  back(): boolean {
    if (openLayers.length === 0) return false;
    closeTopLayer();
    return true;
  },
};

/** Lets the back button and Escape close what a component shows. `close` may answer `false` to stay open. */
export function useLayer(
  isOpen: boolean,
  close: () => boolean | void,
  { isPage = false }: LayerOptions = {},
): void {
  const latestClose = useEffectEvent(close);
  useEffect(() => (isOpen ? layers.open(() => latestClose(), { isPage }) : undefined), [isOpen, isPage]);
}
