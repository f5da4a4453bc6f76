// The page of one day: which entry it shows, and what the user has typed that the entry doesn't have yet.
import { makeAutoObservable } from 'mobx';
import { dateFromDateOnly, formatDateToYMD } from '#core/dates/day.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import { createDiaryDoc, updateDiaryDoc } from '#core/records/journalDocs.ts';
import { queryModel } from '#core/records/recordLayer.ts';
import { Diary } from '#core/schema/Diary.ts';
import type { User } from '#core/schema/User.ts';
import { diariesOf, findDayEntry } from '#diary/diaryEntries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TextDraft } from '#ui/editor/TextDraft.ts';

interface DraftStart {
  /** Epoch milliseconds of any time of the day; without it today. */
  date?: number;
  /** A day may have several entries: this one is meant. */
  diaryId?: string;
}

/** Milliseconds after the last key. */
const SAVE_DELAY = 800;

export class DiaryDraft {
  /** "YYYY-MM-DD" */
  day: string;
  /** The text, as far as it is being written here. */
  readonly words = new TextDraft(() => ({
    stored: this.entry?.content ?? null,
    save: (text) => this.write(text.trim()),
    saveAfter: SAVE_DELAY,
  }));
  /** The entry that the page stays with, whatever a sync brings. Until then the rule for all devices chooses it. */
  private entryId: string | null;
  /** Of the next entry that is made here. */
  private nextId = newObjectId();
  /** The account whose page it is, also when another one signs in. */
  private readonly owner: { readonly realm: Database; readonly user: User };

  constructor(owner: { realm: Database; user: User }, { date, diaryId }: DraftStart = {}) {
    this.owner = owner;
    this.day = formatDateToYMD(date ? new Date(date) : new Date());
    this.entryId = diaryId ?? null;
    makeAutoObservable<this, 'owner'>(this, {
      owner: false,
      words: false,
      // Collections are not observable: who draws them follows them by `useResults`.
      entry: false,
      text: false,
      idForPictures: false,
    });
  }

  /** null: the day has none that the page could show. */
  get entry(): Diary | null {
    const { realm, user } = this.owner;
    const own = this.entryId && queryModel(Diary, this.entryId, this.owner);
    if (own || this.words.isPending) return own || null;
    return findDayEntry(diariesOf(realm, user).filtered('dateString == $0', this.day), this.day);
  }

  /** For the field. */
  get text(): string {
    return this.words.text;
  }

  change(text: string): void {
    // The one in the field: in the place of one that was deleted, the day may show another.
    this.entryId = this.entry?._id ?? null;
    this.words.change(text);
  }

  /** False when what was typed could not be saved: the page then stays as it is. */
  showDay(day: string): boolean {
    if (!this.words.leave()) return false;
    this.day = day;
    this.entryId = null;
    this.nextId = newObjectId();
    return true;
  }

  /** Where new pictures go: the entry, or one that `keepPictures` makes. */
  get idForPictures(): string {
    return this.entry?._id ?? this.nextId;
  }

  /** Once some were chosen for the day. The page may show another one by now. */
  keepPictures(id: string, day: string): void {
    if (day === this.day) this.entryId = id;
    if (!this.owner.realm.find(Diary, id)) this.create(id, day, '');
  }

  /** False when that failed: the user has been told. */
  private write(content: string): boolean {
    const { entry } = this;
    try {
      if (entry && entry.content !== content) {
        this.owner.realm.write(() => updateDiaryDoc(entry, { content }));
      } else if (!entry && content) {
        this.entryId = this.nextId;
        this.create(this.nextId, this.day, content);
      }
      return true;
    } catch (error) {
      AppLogger.error('日记保存失败', error);
      toast.error({ text1: '保存失败，请重试' });
      return false;
    }
  }

  private create(_id: string, day: string, content: string): void {
    const entry = { _id, content, date: dateFromDateOnly(day), dateString: day, images: [] };
    this.owner.realm.write(() => createDiaryDoc(entry, this.owner));
    this.nextId = newObjectId();
  }
}
