// What stands behind the title of a task row: tag, signs and date.
import { observer } from 'mobx-react-lite';
import { getDateStr, TaskType } from '#core/dates/getDateStr.ts';
import { getChecksFromTask } from '#core/records/taskDocs.ts';
import { Tag } from '#core/schema/Tag.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { toCssColor } from '#ui/theme/color.ts';
import type { AnyTask } from './AnyTask.ts';
import css from './TaskMarks.module.css';

export const TaskMarks = observer(function TaskMarks({ task, type }: { task: AnyTask; type: TaskType }) {
  return (
    <>
      <TagChip task={task} />
      {getChecksFromTask<unknown>(task).length > 0 && <TipsView icon="icon_task_check" iconSize={11} />}
      {task.repeat !== 0 && <TipsView icon="icon_repeat" iconSize={11} />}
      {Boolean(task.reminderConfig?.type) && <TipsView icon="icon_bell" />}
      <DateChip task={task} type={type} />
    </>
  );
});

interface TagLook {
  readonly title: string;
  readonly color: string;
  readonly titleColor: string | null;
  readonly docStatus: number | null;
}

interface Tagged {
  readonly tagId: string | null;
  readonly tag: TagLook | null;
}

interface TagChipProps {
  task: Tagged;
  /** Stands there while the task has no tag, or only a deleted one. */
  otherwise?: string;
}

/** The tag of a task, in its colours. */
export const TagChip = observer(function TagChip({ task, otherwise }: TagChipProps) {
  return task.tagId || task.tag ? <Chip task={task} otherwise={otherwise} /> : otherwise;
});

const Chip = observer(function Chip({ task: { tagId, tag: linked }, otherwise }: TagChipProps) {
  const named = useObject(Tag, tagId ?? '');
  const tag = [named, linked].find((candidate) => candidate && !isDeleted(candidate.docStatus));
  return tag ? (
    <span
      className={`${css.chip} ${css.tag}`}
      style={{ background: toCssColor(tag.color), color: toCssColor(tag.titleColor) }}
    >
      {tag.title}
    </span>
  ) : (
    otherwise
  );
});

/** When a task is due. Nothing for a task without a date. */
export const DateChip = observer(function DateChip({ task, type }: { task: AnyTask; type: TaskType }) {
  // "今天" becomes a date when the day ends.
  useTodayUpdateContext();
  const label = getDateStr(task, type);
  return (
    label && (
      <span className={css.chip} data-late={label.isExpired}>
        {label.dateStr}
      </span>
    )
  );
});

interface TipsViewProps {
  icon: GlyphName;
  iconSize?: number;
}

/** One of the small signs: check items, repeat, reminder. */
export const TipsView = ({ icon, iconSize = 12 }: TipsViewProps) => (
  <span className={css.tip}>
    <IconFont name={icon} size={iconSize} />
  </span>
);
