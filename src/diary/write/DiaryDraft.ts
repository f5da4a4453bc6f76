// The page of one day: which entry it shows, and what the user has typed that the entry doesn't have yet.
import { makeAutoObservable, observableRef } from 'mobx';
import { dateFromDateOnly, formatDateToYMD } from '#core/dates/day.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import { mergeTexts } from '#core/records/mergeTexts.ts';
import { createDiaryDoc, updateDiaryDoc } from '#core/records/journalDocs.ts';
import { queryModel } from '#core/records/recordLayer.ts';
import { Diary } from '#core/schema/Diary.ts';
import type { User } from '#core/schema/User.ts';
import { diariesOf, findDayEntry } from '#diary/diaryEntries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';

interface Typed {
  /** As it stands in the field: entries keep their text without blanks around it. */
  readonly text: string;
  /** What the entry got of it; null: it is still to be saved. */
  readonly saved: string | null;
  /** What the entry said when the user began. */
  readonly before?: string;
}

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
  private typed: Typed | null = null;
  /** An input method is at work: the field must keep what it has. */
  private isComposing = false;
  /** The entry that the page stays with, whatever a sync brings. Until then the rule for all devices chooses it. */
  private entryId: string | null;
  /** Of the next entry that is made here. */
  private nextId = newObjectId();
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** The account whose page it is, also when another one signs in. */
  private readonly owner: { readonly realm: Database; readonly user: User };

  constructor(owner: { realm: Database; user: User }, { date, diaryId }: DraftStart = {}) {
    this.owner = owner;
    this.day = formatDateToYMD(date ? new Date(date) : new Date());
    this.entryId = diaryId ?? null;
    makeAutoObservable<this, 'owner' | 'timer' | 'typed'>(this, {
      owner: false,
      timer: false,
      typed: observableRef,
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
    if (own || this.isPending) return own || null;
    return findDayEntry(diariesOf(realm, user).filtered('dateString == $0', this.day), this.day);
  }

  /** For the field. */
  get text(): string {
    const { typed } = this;
    const stored = this.entry?.content ?? '';
    const isKept = typed && (this.isPending || this.isComposing || typed.saved === stored);
    return isKept ? typed.text : stored;
  }

  get isPending(): boolean {
    return this.typed?.saved === null;
  }

  change(text: string): void {
    const { entry, typed, isPending, isComposing } = this;
    this.entryId ??= entry?._id ?? null;
    const before = (isPending ? typed?.before : isComposing ? typed?.saved : null) ?? entry?.content;
    this.typed = { text, saved: null, before };
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.save(), SAVE_DELAY);
  }

  beginComposing(): void {
    // Of what was typed before, another device may have made something else since.
    if (!this.isPending) this.typed = { text: this.text, saved: this.entry?.content ?? '' };
    this.isComposing = true;
  }

  endComposing(): void {
    this.isComposing = false;
  }

  /** False when that failed: the user has been told, and the text still waits. */
  save(): boolean {
    clearTimeout(this.timer);
    const { typed } = this;
    if (!typed || typed.saved !== null) return true;
    const content = typed.text.trim();
    try {
      const { before = '' } = typed;
      this.write(mergeTexts(before, this.entry?.content ?? before, content));
    } catch (error) {
      AppLogger.error('日记保存失败', error);
      toast.error({ text1: '保存失败，请重试' });
      return false;
    }
    this.typed = { ...typed, saved: content };
    return true;
  }

  /** False when what was typed could not be saved: the page then stays as it is. */
  showDay(day: string): boolean {
    if (!this.save()) return false;
    this.day = day;
    this.typed = null;
    this.entryId = null;
    this.nextId = newObjectId();
    return true;
  }

  /** The field goes, and no input method tells of its end any more. */
  leave(): void {
    this.endComposing();
    this.save();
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

  private write(content: string): void {
    const { entry } = this;
    if (entry && entry.content !== content) {
      this.owner.realm.write(() => updateDiaryDoc(entry, { content }));
    } else if (!entry && content) {
      this.entryId = this.nextId;
      this.create(this.nextId, this.day, content);
    }
  }

  private create(_id: string, day: string, content: string): void {
    const entry = { _id, content, date: dateFromDateOnly(day), dateString: day, images: [] };
    this.owner.realm.write(() => createDiaryDoc(entry, this.owner));
    this.nextId = newObjectId();
  }
}
