// A bottom sheet with any content. It opens over whatever is open.
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { ReactNode } from 'react';
import type { VKBottomModalHandle } from '#ui/overlays/sheetHandle.ts';
import type { SnapPoint } from '#ui/overlays/snapPointsToDetents.ts';
import type { VKBottomModalOptions } from '#ui/overlays/VKBottomModal.tsx';

interface BottomModalContent {
  renderContent: () => ReactNode;
  /** The heights at which the sheet rests: "auto", a percentage or pixels. */
  contentHeight?: readonly SnapPoint[];
  modalProps?: VKBottomModalOptions;
}

export class BottomModalStore {
  content: BottomModalContent | null = null;
  /** Lent by the host while it is there. */
  ref: VKBottomModalHandle | null = null;

  constructor() {
    makeObservable(this, { content: observableRef });
  }

  show(content: BottomModalContent): void {
    void this.ref?.show(() => runInAction(() => (this.content = content)));
  }

  /** Resolves when the sheet has gone. */
  async hide(): Promise<void> {
    await this.ref?.hide();
  }
}
