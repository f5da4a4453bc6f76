// What comes by itself must not close the sheet in which the user is just writing, nor take the place of another question.
import { Shared } from '#core/shared/Shared.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { hasPresentedSheet } from '#ui/overlays/sheetRegistry.ts';
import type { DialogStore } from './DialogStore.ts';

/** Milliseconds between two looks. */
const INTERVAL = 1000;

/** Nothing lies over the screen, and nobody is typing. False when the user's screens have gone meanwhile. */
export async function untilUndisturbed(dialogStore: DialogStore): Promise<boolean> {
  const isCurrent = () => Shared.baseStore?.dialogStore === dialogStore;
  while (isCurrent() && isDisturbed()) await new Promise((resolve) => setTimeout(resolve, INTERVAL));
  return isCurrent();
}

function isDisturbed(): boolean {
  const { dialogStore, customDialogStore } = Shared.baseStore!;
  return hasPresentedSheet() || dialogStore.visible || customDialogStore.visible || viewport.isTyping();
}
