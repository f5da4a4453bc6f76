// Entries of the weekly journal and of the diary.
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import type { RecordOwner } from '#core/shared/SharedCommon.ts';
import { type Changes, createModel, deleteModel, type NewRecord, updateModel } from './recordLayer.ts';

export const createNoteDoc = (data: NewRecord<typeof Note>): Note => createModel(Note, data);

export function updateNoteDoc(note: Note, changes: Changes<Note>): void {
  updateModel(note, changes);
}

export const deleteNoteDoc = (note: Note): void => deleteModel(note);

export const createDiaryDoc = (data: NewRecord<typeof Diary>, owner?: RecordOwner): Diary =>
  createModel(Diary, data, owner);

export function updateDiaryDoc(diary: Diary, changes: Changes<Diary>): void {
  updateModel(diary, changes);
}

export const deleteDiaryDoc = (diary: Diary): void => deleteModel(diary);

/** Text that is more than blanks, or a picture. */
export const hasDiaryContent = ({ content, images }: Diary): boolean =>
  content.trim() !== '' || images.length > 0;
