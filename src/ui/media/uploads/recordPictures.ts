// Where records keep the addresses of their pictures.
import { idOfOwn } from '#core/records/hashedId.ts';
import { updateModel } from '#core/records/recordLayer.ts';
import { DOC_STATUS, isDeleted } from '#core/schema/bookkeeping.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { Suggestion } from '#core/schema/Suggestion.ts';
import { Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import { hasGivenWay } from '#sync/records/giveWay.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { showToastInfo } from '#ui/overlays/showToast.ts';

export type PicturesChange = (urls: readonly string[]) => string[];

export interface PictureOwner {
  readonly userId: string;
  readonly type: UploadType;
  /** The record's id. */
  readonly oid: string;
  /** As it was found when the picture was chosen or taken up again. Once it has left the device, it still tells what it said. */
  readonly record?: LiveRecord | null;
}

const CLASSES = {
  [UploadType.task]: Task,
  [UploadType.note]: Note,
  [UploadType.diary]: Diary,
  [UploadType.suggestion]: Suggestion,
};

/** The record is still to be made: until then the form keeps the addresses. */
export const isOfForm = (type: UploadType): boolean =>
  type === UploadType.suggestion || type === UploadType.themeBgPhone;

/** Deleted ones too. null while another account is signed in, and until the record is made or has arrived. */
export function findRecord({ userId, type, oid }: PictureOwner): Task | Note | Diary | Suggestion | null {
  // A theme gets its wallpaper from its form alone.
  if (type === UploadType.themeBgPhone || !isSignedIn(userId)) return null;
  const realm = SharedCommon.realm!;
  const find = (id: string) =>
    realm.find<typeof Task | typeof Note | typeof Diary | typeof Suggestion>(CLASSES[type], id);
  const record = find(oid);
  const isThere = record !== null && !isDeleted(record.docStatus);
  // With a lost list a task is out of reach. What the user wrote on it stands on a copy.
  return isThere ? record : (find(idOfOwn(oid, userId)) ?? record);
}

function isSignedIn(userId: string): boolean {
  const { realm, user } = SharedCommon;
  return realm !== null && !realm.isClosed && user?._id === userId;
}

/**
 * A picture was chosen for the record, whose list gets it only later. Like words it undoes an earlier deletion by another device, whether
 * this one has heard of it or hears of it while the picture is on its way.
 */
export function countAsChanged(owner: PictureOwner): void {
  const record = findRecord(owner);
  if (!record || record.docStatus === DOC_STATUS.HARD_DELETE || hasGivenWay(record)) return;
  SharedCommon.realm!.write(() => updateModel(record, { docStatus: DOC_STATUS.NORMAL, softDeletedAt: null }));
}

/** What was chosen for a task that went with its list stands on a copy in the inbox. One that somebody has deleted stays so. */
function replaceLost(record: LiveRecord | null | undefined): Task | null {
  if (!(record instanceof Task) || (isDeleted(record.docStatus) && !hasGivenWay(record))) return null;
  const copy = TaskService.replaceDeleted(record);
  if (!copy.ok) return null;
  showToastInfo({ text1: '清单已被删除或移除', text2: '你在其中添加的图片已移到收集箱' });
  return copy.data;
}

/** Applies a change to the list as it is now, whatever other devices have made of it. False when that was not possible. */
export function changePictures(owner: PictureOwner, change: PicturesChange): boolean {
  if (!isSignedIn(owner.userId)) return false;
  const found = findRecord(owner);
  const record = found && !isDeleted(found.docStatus) ? found : replaceLost(found ?? owner.record);
  if (!record) return false;
  if (record instanceof Task) {
    return TaskService.update({ id: record._id }, { attachment: change(record.attachment) }).ok;
  }
  SharedCommon.realm!.write(() => {
    if (record instanceof Diary) updateModel(record, { images: change(record.images) });
    else updateModel(record, { attachment: change(record.attachment) });
  });
  return true;
}
