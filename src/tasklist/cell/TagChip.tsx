// The tag of a task, in its colours. Nothing while the task has none, or only a deleted one.
import { observer } from 'mobx-react-lite';
import { isDeleted } from '#core/schema/docStatus.ts';
import { Tag } from '#core/schema/Tag.ts';
import { useObject } from '#platform/objectdb/useObject.ts';
import type { AnyTask } from './AnyTask.ts';
import css from './TaskMarks.module.css';

type Tagged = Pick<AnyTask, 'tagId'> & { readonly tag: { readonly _id: string } | null };

export const TagChip = observer(function TagChip({ task }: { task: Tagged }) {
  const tagId = task.tagId || task.tag?._id;
  return tagId ? <Chip tagId={tagId} /> : null;
});

const Chip = observer(function Chip({ tagId }: { tagId: string }) {
  const tag = useObject(Tag, tagId);
  if (!tag || isDeleted(tag.docStatus)) return null;
  return (
    <span className={css.chip} style={{ background: tag.color, color: tag.titleColor ?? undefined }}>
      {tag.title}
    </span>
  );
});
