// A moment for what comes unasked: nothing lies over the screen, and nobody is typing.
import { Shared } from '#core/shared/Shared.ts';
import type { DialogStore } from '#shell/services/dialogs/DialogStore.ts';
import { hasPresentedSheet } from '#ui/overlays/sheetRegistry.ts';

/** Milliseconds between two looks. */
const INTERVAL = 1000;

/** False when the user's screens have gone meanwhile. */
export async function untilUndisturbed(dialogStore: DialogStore): Promise<boolean> {
  const isCurrent = () => Shared.baseStore?.dialogStore === dialogStore;
  while (isCurrent() && isDisturbed()) await new Promise((resolve) => setTimeout(resolve, INTERVAL));
  return isCurrent();
}

function isDisturbed(): boolean {
  const { dialogStore, customDialogStore } = Shared.baseStore!;
  return hasPresentedSheet() || dialogStore.visible || customDialogStore.visible || isTyping();
}

const isTyping = () => document.activeElement?.matches('input, textarea, [contenteditable]') ?? false;
