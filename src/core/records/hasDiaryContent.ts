// Whether an entry of the diary says anything: one whose text was deleted again stays as an empty record. Also for the server.
import type { Diary } from '#core/schema/Diary.ts';

/** Text that is more than blanks, or a picture. */
export const hasDiaryContent = ({ content, images }: Pick<Diary, 'content' | 'images'>): boolean =>
  content.trim() !== '' || images.length > 0;
