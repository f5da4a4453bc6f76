// A journal in short: its week, the start of its text, and its first pictures.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { imgUrlResizeH } from '#core/api/imageAddresses.ts';
import { getWeekTitle } from '#core/dates/dateText.ts';
import { dayWithin } from '#core/records/weekJournal.ts';
import type { Note } from '#core/schema/Note.ts';
import { DiaryWords } from '#diary/lock/DiaryWords.tsx';
import { UploadType } from '#sync/storage/UploadType.ts';
import { HighlightedText } from '#tasklist/text/HighlightedText.tsx';
import { Picture } from '#ui/media/Picture.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import css from './NoteCard.module.css';

interface NoteCardProps {
  data: Note;
  /** In place of its week. */
  title?: string;
  /** What the user searched for. */
  highlightWords?: readonly string[];
  onPress: () => void;
  /** Below the text. */
  children?: ReactNode;
}

export const NoteCard = observer(function NoteCard({
  data,
  title,
  highlightWords,
  onPress,
  children,
}: NoteCardProps) {
  const urls = uploadStore
    .picturesOf({ type: UploadType.note, oid: data._id }, data.attachment)
    .filter(Boolean);
  return (
    <button type="button" className={`flush ${css.card}`} onClick={onPress}>
      <span className={css.content}>
        <span className={css.text}>
          <span className={css.title}>
            {title ?? (
              <>
                {getWeekTitle(dayWithin(data)).title}
                <small> ({data.title})</small>
              </>
            )}
          </span>
          <HighlightedText
            text={data.content || '关于这周我有一些话想说'}
            highlightWords={highlightWords}
            numberOfLines={4}
            smartTruncate
          />
        </span>
        {urls.length > 0 && <StackedCover urls={urls} />}
      </span>
      {children}
    </button>
  );
});

const MOST_COVERS = 3;
/** Of a picture that takes 46 layout pixels, in three times their density. */
const COVER_HEIGHT = 138;

/** The first one lies on top. */
const StackedCover = ({ urls }: { urls: readonly string[] }) => (
  <span className={css.covers}>
    {urls.slice(0, MOST_COVERS).map((url) => (
      <Picture key={url} src={imgUrlResizeH(url, COVER_HEIGHT)} />
    ))}
  </span>
);

/** For a journal that has a review. */
export const ReviewSummaryRow = ({ note }: { note: Note }) => (
  <span className={css.review}>
    <span className={css.star}>✦</span>
    <DiaryWords>
      {note.aiMood && <span className={css.mood}>{note.aiMood}</span>}
      <span className={css.summary}>{note.aiSummary.body}</span>
    </DiaryWords>
  </span>
);
