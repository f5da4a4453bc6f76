// Weekly journal entries.
import { Note } from '#core/schema/Note.ts';
import { createModel, deleteModel, updateModel, type Changes, type NewRecord } from './recordLayer.ts';

export const createNoteDoc = (data: NewRecord<typeof Note>): Note => createModel(Note, data);

export function updateNoteDoc(note: Note, changes: Changes<Note>): void {
  updateModel(note, changes);
}

export const deleteNoteDoc = (note: Note): void => deleteModel(note);
