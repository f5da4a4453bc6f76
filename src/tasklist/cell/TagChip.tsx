// The tag of a task, in its colours. Nothing while the task has none, or only a deleted one.
import { observer } from 'mobx-react-lite';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Tag } from '#core/schema/Tag.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import css from './TaskMarks.module.css';

/**
 * Shows a task's tag as a coloured chip, taken from two sources: the tag looked up by `tagId` and
 * the one linked to the task. TagChip tests the task first, so that Chip and its lookup are
 * mounted only for tasks that have either.
 */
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

export const TagChip = observer(function TagChip({ task }: { task: Tagged }) {
  return (task.tagId || task.tag) && <Chip task={task} />;
});

const Chip = observer(function Chip({ task: { tagId, tag: linked } }: { task: Tagged }) {
  const named = useObject(Tag, tagId ?? '');
  // The looked-up tag wins; the linked one steps in when the other is missing or deleted.
  const tag = [named, linked].find((candidate) => candidate && !isDeleted(candidate.docStatus));
  return (
    tag && (
      <span
        className={`${css.chip} ${css.tag}`}
        style={{ background: tag.color, color: tag.titleColor ?? undefined }}
      >
        {tag.title}
      </span>
    )
  );
});
