// Labels of tasks. Deleting one leaves the tasks as they are; their readers then find no tag.
import { Tag } from '#core/schema/Tag.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import {
  createModel,
  deleteModel,
  queryModel,
  updateModel,
  type Changes,
  type NewRecord,
} from './recordLayer.ts';

export const createTagDoc = (data: NewRecord<typeof Tag>): Tag => createModel(Tag, data);

export function updateTagDoc(tag: Tag, changes: Changes<Tag>): void {
  updateModel(tag, changes);
}

export const deleteTagDoc = (tag: Tag): void => deleteModel(tag);

export const queryTagDoc = (idHex: string): Tag | null => queryModel(Tag, toObjectId(idHex));
