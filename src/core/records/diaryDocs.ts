// Diary entries.
import { Diary } from '#core/schema/Diary.ts';
import { createModel, deleteModel, updateModel, type Changes, type NewRecord } from './recordLayer.ts';

export const createDiaryDoc = (data: NewRecord<typeof Diary>): Diary => createModel(Diary, data);

export function updateDiaryDoc(diary: Diary, changes: Changes<Diary>): void {
  updateModel(diary, changes);
}

export const deleteDiaryDoc = (diary: Diary): void => deleteModel(diary);
