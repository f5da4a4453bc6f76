// The entries whose pictures still wait for the network.
import type { Diary } from '#core/schema/Diary.ts';
import { hasDiaryContent } from '#core/records/hasDiaryContent.ts';
import { useObserved } from '#core/screen/useObserved.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';

/** Their ids, joined: a text stays the same while they do. */
export const useWaitingDiaries = (): string => useObserved(readWaitingDiaries);

const readWaitingDiaries = (): string =>
  uploadStore.items.flatMap(({ type, oid }) => (type === UploadType.diary ? oid : [])).join();

/** To this device, which has the pictures already. `waiting` comes from above. */
export const isWritten = (diary: Diary, waiting: string): boolean =>
  hasDiaryContent(diary) || waiting.includes(diary._id);
