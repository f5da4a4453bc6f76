// The week: seven days and the journal.
import { IconFont } from '#ui/icons/IconFont.tsx';
import { MiniPadFrame, MiniPhone, type MiniScreenProps } from './MiniFrame.tsx';
import css from './MiniWeek.module.css';

/**
 * Draws one card for each of these seven days and an eighth for the journal, inside the frame that
 * fits the layout. The cards are the same in both layouts, but their filling is not: a pad shows
 * sample tasks, a phone the empty-state icon.
 */
const DAYS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'];

export function MiniWeek({ layout = 'phone', ...frame }: MiniScreenProps) {
  const isPad = layout === 'pad';
  // The frame and the class in the content both follow from `isPad`, so they cannot disagree.
  const Frame = isPad ? MiniPadFrame : MiniPhone;
  return (
    <Frame {...frame} tab="week">
      <div className={isPad ? css.pad : css.phone}>
        <div className={css.title}>本周</div>
        <div className={css.cards}>
          {DAYS.map((day) => (
            <div key={day} className={css.card}>
              <div className={css.label}>{day}</div>
              {isPad ? <SampleTasks /> : <EmptyDay size={80} />}
            </div>
          ))}
          <div className={css.card}>
            <div className={css.label}>周记</div>
            <div className={css.journal}>
              记录本周的生活
              {!isPad && <IconFont name="icon_edit" size={16} />}
            </div>
          </div>
        </div>
      </div>
    </Frame>
  );
}

/**
 * The size is in pixels of the real screen; the frame shrinks it, so 80 at a scale of 0.5 appears
 * as 40.
 */
const EmptyDay = ({ size }: { size: number }) => (
  <div className={css.empty}>
    <IconFont name="state_empty" size={size} />
  </div>
);

const SampleTasks = () => (
  <div className={css.tasks}>
    <div>晨间散步</div>
    <div>读完一章</div>
  </div>
);
