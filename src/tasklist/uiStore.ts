// The tag sheets of the app: one to choose a tag, for every screen that lets the user do so, and one to make or change it.
import type { Tag } from '#core/schema/Tag.ts';
import { SheetStore } from '#ui/overlays/SheetStore.ts';

export interface TagRequest {
  /** The tag to mark as chosen. */
  tagId?: string | null;
  /** With `false` nothing is marked when there is no such tag, instead of "无标签". */
  enableDefaultNone?: boolean;
  /** null: the user chose "无标签". */
  onPressTag: (tag: Tag | null) => void;
}

interface TagEditRequest {
  /** null: a new one. */
  tag: Tag | null;
}

export const uiStore = {
  tagModal: new SheetStore<TagRequest>(),
  tagEditor: new SheetStore<TagEditRequest>(),
};
