// How the page of a journal looks: under each other on a phone, side by side in a wide window.
import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import { getAllDaysOfWeek } from '#core/dates/week.ts';
import { formatDateToYMD } from '#core/dates/day.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { Note } from '#core/schema/Note.ts';
import { TamselTaskNoDrag } from '#home/week/TamselTask.tsx';
import { useAboveKeyboard, useFieldInSight } from '#platform/screen/window/KeyboardFollower.tsx';
import { viewport } from '#platform/screen/window/viewport.ts';
import { NavBar } from '#services/NavBar.tsx';
import { UploadType } from '#sync/storage/UploadType.ts';
import { getTaskUploadLimitCnt } from '#sync/storage/uploadUsage.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { VKToolBar } from '#ui/controls/VKToolBar.tsx';
import { NoteEditor } from '#ui/editor/NoteEditor.tsx';
import { useTextDraft } from '#ui/editor/useTextDraft.ts';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { UploadComponent } from '#ui/media/UploadComponent.tsx';
import css from './NoteCreatePageContent.module.css';

/**
 * The three calls follow the life of a text: onWrite at once with each key, onSave later with the
 * text to keep, onLeave last. The parent relies on this order to know whether somebody is still
 * writing.
 */
interface ThoughtsProps {
  note: Note;
  /** With each key. */
  onWrite: (text: string) => void;
  /** Soon after the last key, and when the text is left. */
  onSave: (text: string) => void;
  /** The text is saved and left. */
  onLeave: () => void;
}

interface NoteCreatePageContentProps extends ThoughtsProps {
  title: string;
  firstDay: Date;
  /** The user does something to the pictures. */
  onChange: () => void;
  onDone: () => void;
  /** Below the user's own words and pictures. */
  children: ReactNode;
}

/**
 * Lays out what the parent hands in and stores nothing itself. The clicks on the pictures are
 * caught on their way down, so onChange runs before the upload component handles them, and the
 * parent has settled on this journal by then.
 */
export function NoteCreatePageContent({
  title,
  firstDay,
  note,
  onWrite,
  onSave,
  onLeave,
  onChange,
  onDone,
  children,
}: NoteCreatePageContentProps) {
  return (
    <>
      <NavBar title={title} renderRightView={() => <DoneButton onPress={onDone} />} />
      <Columns
        left={
          <>
            <section className={css.card}>
              <Heading glyph="icon_edit_noborder" title="我的本周感想" />
              <Thoughts note={note} onWrite={onWrite} onSave={onSave} onLeave={onLeave} />
              <div onClickCapture={onChange}>
                <Pictures note={note} />
              </div>
            </section>
            {children}
          </>
        }
        right={<WeekTasks firstDay={firstDay} />}
      />
    </>
  );
}

/**
 * Leaving the page takes two steps, and their order matters.
 */
const DoneButton = ({ onPress }: { onPress: () => void }) => (
  <button
    type="button"
    className={`flush ${css.done}`}
    onClick={() => {
      // The text is saved before the page below comes into view.
      viewport.dismissKeyboard();
      onPress();
    }}
  >
    <span>完成</span>
  </button>
);

/** Layout pixels: before, between and after two columns. */
const AROUND_COLUMNS = 48;

/**
 * Both columns lie in one scroller, whether they are side by side or under each other, so they
 * scroll together. The two keyboard hooks get that same element.
 */
function Columns({ left, right }: { left: ReactNode; right: ReactNode }) {
  const scroller = useRef<HTMLDivElement>(null);
  useAboveKeyboard(scroller);
  useFieldInSight(scroller);
  // Height of the empty strip at the end, which lets the last card scroll clear of the bottom edge
  // of the screen.
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // The size of the pane and not of the window, since the columns have to share the room that this
  // page really has.
  const { width } = usePaneSize();
  const { isWide } = useWindowClass();
  // In a pane of 1048 pixels each column gets (1048 - 48) / 2 = 500. In a narrow window no width
  // is passed on.
  const maxWidth = isWide ? (width - AROUND_COLUMNS) / 2 : undefined;
  return (
    <div className={css.room}>
      <div ref={scroller} className={`scroller ${css.columns}`} data-wide={isWide}>
        {[left, right].map((column, place) => (
          // They never change places.
          // oxlint-disable-next-line react/no-array-index-key
          <ReadableWidth key={place} maxWidth={maxWidth}>
            {column}
          </ReadableWidth>
        ))}
        <div className={css.end} style={{ height: insetBottom }} />
      </div>
      <VKToolBar />
    </div>
  );
}

const Heading = ({ glyph, title }: { glyph: GlyphName; title: string }) => (
  <h2 className={css.heading}>
    <IconFont name={glyph} size={18} color="var(--main)" />
    {title}
  </h2>
);

/** Milliseconds after the last key. */
const SAVE_AFTER = 800;

/**
 * Stands between the editor and the journal: the editor shows the draft, and the draft decides
 * when its text goes to onSave. As an observer it also notices when the stored content changes.
 */
const Thoughts = observer(function Thoughts({ note, onWrite, onSave, onLeave }: ThoughtsProps) {
  const { text, change, leave } = useTextDraft({
    stored: note.content,
    saveAfter: SAVE_AFTER,
    // onSave gives no answer, so the draft is told true after each call that doesn't throw.
    save(typed) {
      onSave(typed);
      return true;
    },
  });
  return (
    <div className={css.thoughts}>
      <NoteEditor
        fieldClass={css.field}
        value={text}
        onChangeContent={(typed) => {
          // The draft takes the text first, since it is what the editor shows. onWrite then gives
          // the parent the same text at once, without the wait of 800 milliseconds, so that it has
          // the latest words if the journal is deleted meanwhile.
          change(typed);
          onWrite(typed);
        }}
        onBlur={() => {
          // The draft is left first, so that its text is saved while the parent still counts the
          // user as writing. After onLeave the parent may show another journal in place of a
          // deleted one.
          leave();
          onLeave();
        }}
      />
    </div>
  );
});

/**
 * The id of the journal is the key of the upload component, so another journal starts with a fresh
 * one and takes over nothing from the pictures of the last. The limit is asked for with each
 * render.
 */
const Pictures = observer(function Pictures({ note }: { note: Note }) {
  return (
    <>
      <h3 className={css.label}>
        <IconFont name="icon_photo" size={16} />
        图片
        <small>第一张为本周封面</small>
      </h3>
      <UploadComponent
        key={note._id}
        type={UploadType.note}
        oid={note._id}
        datas={note.attachment}
        limitCnt={getTaskUploadLimitCnt()}
        coverFirst
      />
    </>
  );
});

/**
 * Each card wants its day as text, so the dates are turned into "YYYY-MM-DD" here. The cards look
 * up their tasks themselves, which is why only the first day is passed down.
 */
const WeekTasks = ({ firstDay }: { firstDay: Date }) => (
  <>
    <Heading glyph="icon_task_check" title="本周任务" />
    <div className={css.days}>
      {getAllDaysOfWeek(firstDay).map((day) => (
        <TamselTaskNoDrag key={day.getTime()} date={formatDateToYMD(day)} />
      ))}
    </div>
  </>
);
