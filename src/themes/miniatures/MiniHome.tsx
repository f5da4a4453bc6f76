// The schedule with three sample tasks.
import { addDays } from 'date-fns/addDays';
import { format } from 'date-fns/format';
import { useState } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { MiniPadFrame, MiniPhone, type MiniScreenProps } from './MiniFrame.tsx';
import css from './MiniHome.module.css';

/**
 * Draws a still picture of a day's schedule, framed either as a phone screen or as a wide window
 * with a side panel. Scale and border colour pass straight through to the frame, while the title,
 * day names, tasks and add button are laid out in here. The tasks are cut from the front of this
 * fixed list, so a count alone decides which appear.
 */
const TASKS = [
  { title: '晨间散步', detail: '绕小区走一圈' },
  { title: '写本周周记', detail: '记录三件开心的事' },
  { title: '读完一章', detail: '睡前阅读' },
];

interface MiniHomeProps extends MiniScreenProps {
  /** The last task swiped open, with its three actions. */
  showSlide?: boolean;
}

/**
 * `showSlide` is read only for the phone; the pad branch returns first, with two closed tasks.
 */
export function MiniHome({ layout = 'phone', showSlide = false, ...frame }: MiniHomeProps) {
  if (layout === 'pad') {
    return (
      <MiniPadFrame {...frame} tab="home">
        <div className={css.pad}>
          <div className={css.title}>日程</div>
          <DayTabs />
          <Tasks count={2} />
          <AddButton size={18} />
        </div>
      </MiniPadFrame>
    );
  }
  // With the swipe shown, the count drops from three to two, so the open task is the second one.
  return (
    <MiniPhone {...frame} tab="home">
      <div className={css.bar}>
        <IconFont name="icon_list" size={16} />
        <span className={css.title}>日程</span>
      </div>
      <DayTabs />
      <Tasks count={showSlide ? 2 : 3} showSlide={showSlide} />
      <AddButton size={22} />
    </MiniPhone>
  );
}

function DayTabs() {
  // Worked out once on mounting, so later renders keep the same text. On 31 December it reads
  // 01/01.
  const [tomorrow] = useState(() => format(addDays(new Date(), 1), 'MM/dd'));
  return (
    <div className={css.days}>
      <span>昨天</span>
      <b>今天</b>
      <span>{tomorrow}</span>
    </div>
  );
}

const Tasks = ({ count, showSlide = false }: { count: number; showSlide?: boolean }) => (
  <>
    {TASKS.slice(0, count).map(({ title, detail }, index) => {
      // Only the last row shown can open: with a count of 2 that is index 1.
      const isOpen = showSlide && index === count - 1;
      return (
        <div key={title} className={css.cell} data-open={isOpen || undefined}>
          <div className={css.task}>
            <div className={css.row}>
              <i className={css.mark} />
              <span className={css.name}>{title}</span>
              <span className={css.date}>今天</span>
            </div>
            <div className={css.detail}>{detail}</div>
          </div>
          {isOpen && <SwipeActions />}
        </div>
      );
    })}
  </>
);

const SwipeActions = () => (
  <div className={css.actions}>
    <span>放弃</span>
    <span>完成</span>
    <span>删除</span>
  </div>
);

const AddButton = ({ size }: { size: number }) => (
  <div className={css.add}>
    <IconFont name="icon_add" size={size} />
  </div>
);
