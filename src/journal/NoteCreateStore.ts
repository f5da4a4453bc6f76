// Writes the journal that a page shows.
import { formatDateToYMD } from '#core/dates/day.ts';
import { createNoteDoc, updateNoteDoc } from '#core/records/journalDocs.ts';
import type { Changes, NewRecord } from '#core/records/recordLayer.ts';
import type { Note } from '#core/schema/Note.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { BaseStore } from '#services/BaseStore.ts';

type Written = 'title' | 'content' | 'rating' | 'emotion';

export class NoteCreateStore extends BaseStore {
  /** `startDate` is the first day of the week. */
  handleAddNote(fields: Pick<NewRecord<typeof Note>, Written> & { startDate: Date }): Note {
    return this.realm.write(() =>
      createNoteDoc({
        _id: newObjectId(),
        ...fields,
        startDateString: formatDateToYMD(fields.startDate),
        createdBy: this.user,
        attachment: [],
      }),
    );
  }

  /** A field that is not given keeps its value. */
  handleUpdateNote({ note, ...changes }: Pick<Changes<Note>, Written> & { note: Note }): void {
    this.realm.write(() => updateNoteDoc(note, changes));
  }
}
