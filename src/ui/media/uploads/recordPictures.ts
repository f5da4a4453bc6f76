// Where tasks, journal and diary entries keep the addresses of their pictures.
import { updateDiaryDoc, updateNoteDoc } from '#core/records/journalDocs.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { TaskService } from '#tasks/TaskService.ts';

export type PicturesChange = (urls: readonly string[]) => string[];

export interface PictureOwner {
  readonly userId: string;
  readonly type: UploadType;
  /** The record's id. */
  readonly oid: string;
}

const CLASSES = {
  [UploadType.task]: Task,
  [UploadType.note]: Note,
  [UploadType.diary]: Diary,
};

/** The pictures of a form belong to a record that is still to be made: the form keeps their addresses. */
export const isOfRecord = (type: UploadType): type is keyof typeof CLASSES => type in CLASSES;

/** Deleted ones too. null while another account is signed in, and until the record has arrived. */
export function findRecord({ userId, type, oid }: PictureOwner): Task | Note | Diary | null {
  const { realm, user } = SharedCommon;
  if (!isOfRecord(type) || !realm || realm.isClosed || user?._id !== userId) return null;
  return realm.find<typeof Task | typeof Note | typeof Diary>(CLASSES[type], oid);
}

/** Applies a change to the list as it is now, whatever other devices have made of it. False when that was not possible. */
export function changePictures(owner: PictureOwner, change: PicturesChange): boolean {
  const record = findRecord(owner);
  if (!record || isDeleted(record.docStatus)) return false;
  if (record instanceof Task) {
    return TaskService.update({ id: owner.oid }, { attachment: change(record.attachment) }).ok;
  }
  SharedCommon.realm!.write(() => {
    if (record instanceof Diary) updateDiaryDoc(record, { images: change(record.images) });
    else updateNoteDoc(record, { attachment: change(record.attachment) });
  });
  return true;
}
