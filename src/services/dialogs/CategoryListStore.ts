// The list picker. It closes only when it is told to.
import type { Plain } from '#core/records/plainData.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import { SheetStore } from '#ui/overlays/SheetStore.ts';

/** "none" is the inbox. */
export type PickedList = { type: 'none' } | { type: 'category'; data: Plain<TaskCategory> };

export interface ListPickerRequest {
  /** Ids of the list and sub-list to show as chosen; empty for none. */
  mainCategoryId?: string;
  subCategoryId?: string;
  /** Offers the chosen list with its sub-lists and nothing else. */
  onlyMainCategory?: boolean;
  onPressItem?: (item: PickedList) => void;
  /** Called once the sheet has gone, however it went, and before whoever waits for `hide`. */
  onDismiss?: () => void;
}

export class CategoryListStore extends SheetStore<ListPickerRequest> {
  protected override onGone(): void {
    const { request } = this;
    super.onGone();
    request?.onDismiss?.();
  }
}
