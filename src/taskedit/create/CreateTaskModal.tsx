// What the quick create sheet holds: the title line, and below it what can be chosen for the task.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { CreateTaskSource } from '#core/constants.ts';
import { formatTime } from '#core/dates/dateText.ts';
import { withWholeDayTimeDebug } from '#core/dates/getDateStr.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { useCategoryFromTask } from '#lists/useCategoryFromTask.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { type LevelVocabulary, useEisenhowerColor } from '#tasklist/levelVocabulary.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { TrueSheetAutoFocusTextInput } from '#ui/overlays/TrueSheetAutoFocusTextInput.tsx';
import css from './CreateTaskModal.module.css';
import type { NewTaskDraft } from './NewTaskDraft.ts';

interface CreateTaskModalProps {
  draft: NewTaskDraft;
  onPressDate: () => void;
  onPressLevel: () => void;
  onPressTag: () => void;
  onPressList: () => void;
  onSubmitEditing: (keepOpen: boolean) => void;
}

const MOST_CHARACTERS = 1000;

export const CreateTaskModal = observer(function CreateTaskModal(props: CreateTaskModalProps) {
  const { draft, onPressDate, onPressLevel, onPressTag, onPressList, onSubmitEditing } = props;
  const { time, isWhole, level, tag, categoryId, subCategoryId, source } = draft.choices;
  const hasTag = tag !== null && !isDeleted(tag.docStatus);
  return (
    <>
      <TitleLine draft={draft} onSubmit={() => onSubmitEditing(true)} />
      <div className={css.tools}>
        <CreateTaskModalTime date={time} isWhole={isWhole} onPress={onPressDate} />
        <CreateTaskModalLevel level={level} type={vocabularyOf(source)} onPress={onPressLevel} />
        <CreateTaskModalTag isChosen={hasTag} onPress={onPressTag} />
        <CreateTaskModalList categoryId={categoryId} subCategoryId={subCategoryId} onPress={onPressList} />
        <PressableOpacity
          className={`icon-button ${css.send}`}
          data-testid="create-task-send"
          aria-label="发送"
          // A press that takes the focus would close the keyboard, also when the title is refused.
          onMouseDown={(event) => event.preventDefault()}
          onPress={() => onSubmitEditing(false)}
        >
          <IconFont name="icon_send" size={22} />
        </PressableOpacity>
      </div>
    </>
  );
});

export const vocabularyOf = (source: CreateTaskSource): LevelVocabulary =>
  source === CreateTaskSource.EISENHOWER ? 'EISENHOWER' : 'LEVEL';

/** The only part that is drawn anew at each key. */
const TitleLine = observer(function TitleLine({
  draft,
  onSubmit,
}: {
  draft: NewTaskDraft;
  onSubmit: () => void;
}) {
  return (
    <TrueSheetAutoFocusTextInput
      {...useSubmitOnEnter(onSubmit)}
      autoFocus
      className={css.title}
      data-testid="create-task-input"
      aria-label="任务标题"
      placeholder="做点什么好呢?"
      value={draft.title}
      onChange={(event) => draft.setTitle(event.target.value)}
      maxLength={MOST_CHARACTERS}
      enterKeyHint="next"
      autoComplete="off"
      autoCorrect="off"
    />
  );
});

interface CreateTaskModalTimeProps {
  date: Date | null;
  isWhole: boolean;
  onPress: () => void;
}

function CreateTaskModalTime({ date, isWhole, onPress }: CreateTaskModalTimeProps) {
  const text = withWholeDayTimeDebug(formatTime(date, isWhole), date, isWhole);
  return (
    <CreateTaskModalBG testID="create-task-time" label={`时间 ${text}`} onPress={onPress}>
      <IconFont name="icon_time" size={20} />
      <span className={css.date}>{text}</span>
    </CreateTaskModalBG>
  );
}

interface CreateTaskModalLevelProps {
  level: number | null;
  type: LevelVocabulary;
  onPress: () => void;
}

const CreateTaskModalLevel = ({ level, type, onPress }: CreateTaskModalLevelProps) => (
  <CreateTaskModalBG testID="create-task-level" label="优先级" onPress={onPress}>
    <IconFont name="icon_level" size={20} color={useEisenhowerColor(level, type)} />
  </CreateTaskModalBG>
);

const CreateTaskModalTag = ({ isChosen, onPress }: { isChosen: boolean; onPress: () => void }) => (
  <CreateTaskModalBG testID="create-task-tag" label="标签" onPress={onPress}>
    <IconFont name="icon_tag" size={20} color={isChosen ? 'var(--main)' : undefined} />
  </CreateTaskModalBG>
);

interface CreateTaskModalListProps {
  categoryId: string | null;
  subCategoryId: string | null;
  onPress: () => void;
}

/** A list that is deleted meanwhile is no longer chosen. */
const CreateTaskModalList = ({ onPress, ...choice }: CreateTaskModalListProps) => (
  <CreateTaskModalBG testID="create-task-list" label="清单" onPress={onPress}>
    <IconFont
      name="icon_category_list"
      size={20}
      color={useCategoryFromTask(choice).inList ? 'var(--main)' : undefined}
    />
  </CreateTaskModalBG>
);

interface CreateTaskModalBGProps {
  testID: string;
  label: string;
  onPress: () => void;
  children: ReactNode;
}

/** The touch box of one choice. */
const CreateTaskModalBG = ({ testID, label, onPress, children }: CreateTaskModalBGProps) => (
  <PressableOpacity className={css.box} data-testid={testID} aria-label={label} onPress={onPress}>
    {children}
  </PressableOpacity>
);
