// Entries of the weekly journal and of the diary.
import { formatDateToYMD } from '#core/dates/day.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { currentOwner, type RecordOwner } from '#core/shared/SharedCommon.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { generatedId } from './hashedId.ts';
import { queryPreferenceDoc } from './preferenceDocs.ts';
import { type Changes, createModel, deleteModel, type NewRecord, updateModel } from './recordLayer.ts';
import { mondayOf } from './weekJournal.ts';

/**
 * An empty journal for the week that begins on `startDate`. Devices that begin it before they hear of each other make the same record, of
 * which all that anybody writes is later: so what each has written stays.
 */
export function beginJournal({ title, startDate }: { title: string; startDate: Date }): Note {
  const startDateString = formatDateToYMD(startDate);
  return createNoteDoc({
    _id: journalId(startDateString),
    title,
    content: '',
    rating: 5,
    attachment: [],
    startDate,
    startDateString,
    updatedAt: new Date(0),
  });
}

/**
 * It follows from the id of the account's settings, which nobody else knows. The account's own is known to all who share a list with it: they
 * could use up the ids of its journals before it does, and look for their pictures, whose addresses hold them.
 */
function journalId(firstDay: string): ObjectId {
  const settings = queryPreferenceDoc();
  // They come with the account, but a broken sync may have left them out.
  return settings ? generatedId(currentOwner().realm, Note, settings._id, mondayOf(firstDay)) : newObjectId();
}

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
