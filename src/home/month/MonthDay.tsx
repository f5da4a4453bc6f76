// One day of the month. A press opens all that it holds.
import { memo, type CSSProperties } from 'react';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import type { Tag } from '#core/schema/Tag.ts';
import type { GetDateDisplayText } from '#home/calendar/useDateDisplayText.ts';
import { openTask } from '#home/openTask.ts';
import { useStores } from '#services/useStores.ts';
import type { DayList, ShownTask } from '#tasks/observers/DayLists.ts';
import { isOpen, TaskStatus } from '#tasks/taskStatus.ts';
import { makeTaskUniqueId } from '#tasklist/drag/positionInfo.ts';
import { DayCell } from '#ui/calendar/DayGrid.tsx';
import { HeartIconFill } from '#ui/icons/filledIcons.ts';
import { alphaOf, parseHex, toHex } from '#ui/theme/color.ts';
import { countingTitle } from './countingTitle.ts';
import { inkOfTag } from './inkOfTag.ts';
import css from './MonthDay.module.css';

interface MonthDayProps {
  list: DayList;
  isToday: boolean;
  /** Of a neighbouring month. */
  isOutside: boolean;
  /** The same object for the same day. */
  text?: ReturnType<GetDateDisplayText>;
  /** True: a public day off; false: a working day on a weekend. */
  offDay?: boolean;
  /** Layout pixels; 0 without a diary. */
  heartSize: number;
  tags: ReadonlyMap<string, Tag>;
  /** Of the theme's cards, 0 to 1. */
  cardAlpha: number;
  mostTasks: number;
}

/** A change draws only the days anew that it touches. */
export const MonthDay = memo(function MonthDay({
  list: { day, tasks },
  isToday,
  isOutside,
  text,
  offDay,
  heartSize,
  tags,
  cardAlpha,
  mostTasks,
}: MonthDayProps) {
  const { taskListStore } = useStores();
  return (
    <div className={css.day} data-outside={isOutside || undefined} data-today={isToday || undefined}>
      <DayCell
        day={day}
        isToday={isToday}
        className={css.hit}
        aria-label={`${day}，${tasks.length}个任务`}
        onClick={() => {
          const readTitle = countingTitle(day);
          taskListStore.show({
            date: day,
            get title() {
              return readTitle();
            },
            onPressTask: openTask,
          });
        }}
      />
      <span className={css.head} aria-hidden>
        <b>{isToday ? '今' : Number(day.slice(8))}</b>
        <span data-festival={text?.isFestival}>{text?.text}</span>
        {offDay !== undefined && <i data-off={offDay}>{offDay ? '休' : '班'}</i>}
        {heartSize > 0 && (
          <span className={css.heart}>
            <HeartIconFill size={heartSize} color="currentColor" />
          </span>
        )}
      </span>
      {tasks.slice(0, mostTasks).map((task) => (
        <TaskLine
          key={makeTaskUniqueId(task)}
          task={task}
          tag={tags.get(task.tagId || task.tag?._id || '')}
          cardAlpha={cardAlpha}
        />
      ))}
    </div>
  );
});

/** Developers see which occurrences are not stored yet. */
const markOf = (task: ShownTask) => ('isVirtual' in task && GlobalConst.showTestModal ? 'green' : undefined);

/** The styles limit the alpha. Taking it out of a colour is more than browsers of 2023 can do. */
function groundOf(tag?: Tag): CSSProperties {
  const color = parseHex(tag?.color ?? '');
  return color ? ({ '--tag': toHex(color), '--tag-alpha': alphaOf(tag!.color) } as CSSProperties) : {};
}

interface TaskLineProps {
  task: ShownTask;
  tag?: Tag;
  cardAlpha: number;
}

const TaskLine = ({ task, tag, cardAlpha }: TaskLineProps) => (
  <span
    className={css.task}
    data-dimmed={!isOpen(task)}
    data-tagged={tag !== undefined}
    aria-hidden
    data-struck={task.status === TaskStatus.Finished}
    style={{ ...groundOf(tag), color: markOf(task) ?? (tag && inkOfTag(tag, cardAlpha)) }}
  >
    {task.title}
  </span>
);
