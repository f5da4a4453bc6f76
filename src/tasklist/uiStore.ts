// The one tag picker of the app, for every screen that lets the user choose a tag.
import { makeAutoObservable, observableRef } from 'mobx';
import type { Tag } from '#core/schema/Tag.ts';

export interface TagModalStart {
  /** The tag to mark as chosen. */
  tagId?: string | null;
  /** With `false` nothing is marked when there is no such tag, instead of "无标签". */
  enableDefaultNone?: boolean;
}

interface TagModalHandle {
  show(start: TagModalStart): void;
  hide(): void;
}

/** null: the user chose "无标签". */
type OnTagPicked = (tag: Tag | null) => void;

class UIStore {
  /** Lent by the picker while it is there; without it no screen offers a choice of tags. */
  tagModalRef: TagModalHandle | null = null;
  tagCallback: OnTagPicked | null = null;

  constructor() {
    makeAutoObservable(this, { tagModalRef: observableRef, tagCallback: false }, { autoBind: true });
  }

  setTagModalRef(handle: TagModalHandle | null): void {
    this.tagModalRef = handle;
  }

  showTagModal(start: TagModalStart, callback: OnTagPicked): void {
    this.tagCallback = callback;
    this.tagModalRef?.show(start);
  }

  /** The picker reports the choice. */
  onPressTag(tag: Tag | null): void {
    this.tagModalRef?.hide();
    this.tagCallback?.(tag);
  }
}

export const uiStore = new UIStore();
