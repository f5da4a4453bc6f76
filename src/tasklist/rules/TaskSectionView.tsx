// Occurrences of a series side by side, under a heading. Nothing without any.
import type { CSSProperties, ReactNode } from 'react';
import type { OpenOccurrence } from '#tasks/observers/useOpenOccurrences.ts';
import { makeTaskUniqueId } from '#tasklist/drag/positionInfo.ts';
import css from './TaskSectionView.module.css';
import { TimeTaskItem } from './TimeTaskItem.tsx';

interface TaskSectionViewProps {
  data: readonly OpenOccurrence[];
  title: string;
  /** At the right of the heading. */
  renderRight?: ReactNode;
  /** Of the dates. */
  textStyle?: CSSProperties;
}

export const TaskSectionView = ({ data, title, renderRight, textStyle }: TaskSectionViewProps) =>
  data.length > 0 && (
    <section className={css.section}>
      <header className={css.header}>
        {title}
        {renderRight}
      </header>
      <div className={css.strip}>
        {data.map((task) => (
          <TimeTaskItem key={makeTaskUniqueId(task)} item={task} textStyle={textStyle} />
        ))}
      </div>
    </section>
  );
