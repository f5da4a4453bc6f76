// The list picker. It opens over whatever is open and closes only when it is told to.
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { Plain } from '#core/records/plainData.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { TrueSheetHandle } from '#ui/overlays/sheetHandle.ts';

/** "none" is the inbox. */
export type PickedList = { type: 'none' } | { type: 'category'; data: Plain<TaskCategory> };

export interface ListPickerRequest {
  /** Ids of the list and sub-list to show as chosen; empty for none. */
  mainCategoryId?: string;
  subCategoryId?: string;
  /** Offers the chosen list with its sub-lists and nothing else. */
  onlyMainCategory?: boolean;
  onPressItem?: (item: PickedList) => void;
  /** Called once the sheet has gone, however it went. */
  onDismiss?: () => void;
}

export class CategoryListStore {
  /** null while the picker is not open. */
  request: ListPickerRequest | null = null;
  /** Lent by the host while it is there. */
  ref: TrueSheetHandle | null = null;

  constructor() {
    makeObservable(this, { request: observableRef });
  }

  show(request: ListPickerRequest): void {
    void this.ref?.present(() => runInAction(() => (this.request = request)));
  }

  /** `afterHide` runs after the request's `onDismiss`. */
  hide(afterHide?: () => void): void {
    void this.ref?.dismiss().then(afterHide);
  }

  /** The host reports that the sheet has gone. */
  handleDidDismiss(): void {
    const { request } = this;
    runInAction(() => (this.request = null));
    request?.onDismiss?.();
  }
}
