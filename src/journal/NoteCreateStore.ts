// Writes the journal that a page shows.
import { beginJournal, updateNoteDoc } from '#core/records/journalDocs.ts';
import type { Changes } from '#core/records/recordLayer.ts';
import type { Note } from '#core/schema/Note.ts';
import { BaseStore } from '#services/BaseStore.ts';

type Written = 'title' | 'content' | 'rating' | 'emotion';

export class NoteCreateStore extends BaseStore {
  /** `startDate` is the first day of the week. */
  handleAddNote(week: { title: string; startDate: Date }): Note {
    return this.realm.write(() => beginJournal(week));
  }

  /** A field that is not given keeps its value. */
  handleUpdateNote({ note, ...changes }: Pick<Changes<Note>, Written> & { note: Note }): void {
    this.realm.write(() => updateNoteDoc(note, changes));
  }
}
