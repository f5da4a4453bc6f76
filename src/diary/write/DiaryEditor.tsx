// The text and the pictures of a day.
import { observer } from 'mobx-react-lite';
import { type MouseEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { diariesOf } from '#diary/diaryEntries.ts';
import { CURRENT_EMPTY_DIARY_QUOTE } from '#diary/emptyDiaryQuotes.ts';
import { diaryLockStore } from '#diary/lock/DiaryLockStore.ts';
import { MemoryLink } from '#diary/memories/MemoryLink.tsx';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useAboveKeyboard, useFieldInSight } from '#platform/screen/window/KeyboardFollower.tsx';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { useUser } from '#services/useStores.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { VKToolBar } from '#ui/controls/VKToolBar.tsx';
import { GrowingField } from '#ui/editor/GrowingField.tsx';
import { useOpenDraft } from '#ui/editor/useTextDraft.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { EditIcon } from '#ui/icons/outlineIcons.ts';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import { useRecordPictures } from '#ui/media/uploads/useRecordPictures.ts';
import { DayChoice } from './DayChoice.tsx';
import type { DiaryDraft } from './DiaryDraft.ts';
import css from './DiaryEditor.module.css';
import { DiaryImageList } from './DiaryImageList.tsx';

const MOST_PICTURES = 9;
/** Free below the last line, where the photo button stands. */
const ROOM_BELOW = 92;

interface DiaryEditorProps {
  draft: DiaryDraft;
  /** "YYYY-MM-DD" */
  onShowDay: (day: string) => void;
}

export const DiaryEditor = observer(function DiaryEditor({ draft, onShowDay }: DiaryEditorProps) {
  useResults(diariesOf(useDatabase(), useUser()));
  useOpenDraft(draft.words);
  const field = useRef<HTMLTextAreaElement>(null);
  const scroller = useRef<HTMLDivElement>(null);
  useAboveKeyboard(scroller);
  useFieldInSight(scroller);
  const hasKeyboard = useWatched(viewport.keyboard).height > 0;
  const bottom = useSafeAreaStore((store) => store.bottom);
  const [isEditing, setIsEditing] = useState(false);
  const { pictures, remove, hasRoom, addPhotos } = useDiaryPictures(draft);
  const { text } = draft;
  const isWritten = text.trim() !== '' || pictures.length > 0;

  const edit = () => {
    // A keyboard opens only during the touch.
    flushSync(() => setIsEditing(true));
    field.current!.focus();
    field.current!.setSelectionRange(text.length, text.length);
  };
  const finish = () => {
    field.current!.blur();
    setIsEditing(!draft.words.leave());
  };
  const showDay = (day: string) => {
    if (!draft.showDay(day)) return;
    setIsEditing(false);
    scroller.current!.scrollTop = 0;
    onShowDay(day);
  };
  const photoButton = (className: string, size: number) => (
    <button
      type="button"
      className={className}
      aria-label="添加图片"
      disabled={!hasRoom}
      onMouseDown={keepFocus}
      onClick={() => void addPhotos()}
    >
      <IconFont name="icon_photo" size={size} />
    </button>
  );
  return (
    <DayChoice
      day={draft.day}
      onChoose={showDay}
      action={
        isEditing ? (
          <button type="button" className={`flush ${css.finish}`} onMouseDown={keepFocus} onClick={finish}>
            完成
          </button>
        ) : (
          <button type="button" className="icon-button flush" aria-label="编辑日记" onClick={edit}>
            <EditIcon size={22} color="currentColor" />
          </button>
        )
      }
    >
      <MemoryLink />
      <div className={css.room}>
        <div ref={scroller} className={`scroller ${css.body}`} style={{ paddingBottom: ROOM_BELOW + bottom }}>
          <ReadableWidth style={{ flex: 1, display: 'flex', flexDirection: 'column' }}>
            <GrowingField
              // With the field of another day, "undo" and "redo" would bring that day's words.
              key={draft.day}
              ref={field}
              className={css.text}
              style={{ flexGrow: pictures.length === 0 ? 1 : 0 }}
              aria-label={isWritten ? '日记正文' : '日记正文为空'}
              placeholder={CURRENT_EMPTY_DIARY_QUOTE}
              value={text}
              readOnly={text.trim() !== '' && !isEditing}
              onChange={({ target }) => draft.change(target.value)}
              onFocus={({ target }) => setIsEditing(!target.readOnly)}
              onBlur={({ target }) => {
                const isSaved = draft.words.leave();
                // Not when only the window has lost the focus.
                if (document.activeElement !== target) setIsEditing(!isSaved);
              }}
            />
            <DiaryImageList pictures={pictures} onDelete={remove} />
          </ReadableWidth>
        </div>
      </div>
      {/* The bar on the keyboard has the same button. */}
      {!hasKeyboard && photoButton(css.add!, 24)}
      <VKToolBar leftContent={photoButton('icon-button', 22)} />
    </DayChoice>
  );
});

/** A press on a button leaves the field as it is: whoever was writing goes on after choosing a photo. */
const keepFocus = (event: MouseEvent) => event.preventDefault();

function useDiaryPictures(draft: DiaryDraft) {
  const { day, idForPictures: oid } = draft;
  const type = UploadType.diary;
  const { add, ...pictures } = useRecordPictures({
    datas: draft.entry?.images ?? [],
    limitCnt: MOST_PICTURES,
    oid,
    type,
  });
  const addPhotos = () =>
    diaryLockStore.stayOpenDuring(async () => {
      await add();
      if (uploadStore.itemsOf({ type, oid }).length > 0) draft.keepPictures(oid, day);
    });
  return { ...pictures, addPhotos };
}
