// A day's diary among its tasks: the beginning of what was written, a quiet line, or frosted glass while it is locked.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { imgUrlThumb } from '#core/api/imageAddresses.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { openDiaryWrite } from '#services/openDetail.ts';
import { useUser } from '#services/useStores.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { HeartDiaryIcon } from '#ui/icons/HeartDiaryIcon.tsx';
import { LockIcon } from '#ui/icons/outlineIcons.ts';
import { Picture } from '#ui/media/Picture.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import css from './DayDiaryCard.module.css';
import { diariesOf, findDayEntry } from './diaryEntries.ts';
import { CURRENT_EMPTY_DIARY_QUOTE } from './emptyDiaryQuotes.ts';
import { diaryLockStore } from './lock/DiaryLockStore.ts';
import { whenUnlocked } from './lock/whenUnlocked.ts';

interface DayDiaryCardProps {
  /** "YYYY-MM-DD" */
  date: string;
  /** For a sheet, which closes before another page opens. */
  onBeforeNavigate?: () => void;
}

export const DayDiaryCard = observer(function DayDiaryCard({ date, onBeforeNavigate }: DayDiaryCardProps) {
  const open = () => {
    onBeforeNavigate?.();
    openDiaryWrite(dateFromDateOnly(date).getTime());
  };
  const press = () => whenUnlocked(open, onBeforeNavigate);
  if (diaryLockStore.isLocked) return <SkiaLockedDiaryCard onPress={press} />;
  return (
    <Card onPress={press}>
      <Preview date={date} />
    </Card>
  );
});

const Card = ({ onPress, children }: { onPress: () => void; children: ReactNode }) => (
  <PressableOpacity className={css.card} activeOpacity={0.8} onPress={onPress}>
    <span className={css.label}>日记</span>
    {children}
  </PressableOpacity>
);

/** Nothing of it is the user's. */
export const SkiaLockedDiaryCard = ({ onPress }: { onPress: () => void }) => (
  <Card onPress={onPress}>
    <span className={css.glass}>
      <i />
      <i />
      <i />
    </span>
    <span className={css.lock}>
      <LockIcon size={30} color="var(--sub-title)" />
    </span>
  </Card>
);

const Preview = observer(function Preview({ date }: { date: string }) {
  const ofDay = diariesOf(useDatabase(), useUser()).filtered('dateString == $0', date);
  const diary = findDayEntry(useResults(ofDay), date);
  const text = diary?.content.trim();
  const [firstImage, ...otherImages] = diary
    ? uploadStore.picturesOf({ type: UploadType.diary, oid: diary._id }, diary.images)
    : [];
  if (!text && !firstImage) {
    return (
      <>
        <Notebook />
        <span className={css.quote}>{CURRENT_EMPTY_DIARY_QUOTE}</span>
      </>
    );
  }
  return (
    <>
      {firstImage ? (
        <span className={css.picture}>
          <Picture src={imgUrlThumb(firstImage, 40)} />
          {otherImages.length > 0 && <small>+{otherImages.length}</small>}
        </span>
      ) : (
        <Notebook />
      )}
      <span className={css.text}>{text || '今天还没有写日记...'}</span>
    </>
  );
});

/** Beside the word it says nothing more. */
const Notebook = () => (
  <span className={css.icon} aria-hidden>
    <HeartDiaryIcon size={18} color="var(--main)" />
  </span>
);
