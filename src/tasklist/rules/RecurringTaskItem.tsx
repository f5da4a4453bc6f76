// The card of a repeating rule: what repeats how, and which of its days are still open.
import { observer } from 'mobx-react-lite';
import { formatTimeYMD2, getDeadline } from '#core/dates/dateText.ts';
import { getRepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import { getRecurringEndDate, getRecurringStartDate } from '#core/dates/taskDay.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { openTaskDetail } from '#services/openDetail.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { useOpenOccurrences } from '#tasks/observers/useOpenOccurrences.ts';
import { RecurringService } from '#tasks/recurring/RecurringService.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { TagChip, TipsView } from '#tasklist/cell/TaskMarks.tsx';
import css from './RecurringTaskItem.module.css';
import { TaskSectionView } from './TaskSectionView.tsx';

/**
 * Draws one repeating rule in two parts. The upper part is a button with the master task's title,
 * repeat pattern and span of dates, which opens the master's details. The lower part takes the
 * rule's open occurrences, split into overdue and current, and hands each list to a
 * `TaskSectionView`. The overdue ones can be finished together, after a confirmation.
 */
interface RecurringTaskItemProps {
  recurringTask: RecurringTask;
  /** With `false` the card tells only what is overdue. */
  showUpcoming?: boolean;
}

/** Nothing for a rule that has lost its master task. */
export const RecurringTaskItem = observer(function RecurringTaskItem({
  recurringTask: rule,
  showUpcoming = true,
}: RecurringTaskItemProps) {
  // The check also narrows the type: `Rule` gets a master that is there and reads its fields
  // without testing them.
  return (
    rule.task && (
      <article className={css.card}>
        <Rule rule={rule} master={rule.task} />
        <Occurrences rule={rule} showUpcoming={showUpcoming} />
      </article>
    )
  );
});

/**
 * An observer of its own, so a changed title or detail of the master redraws this part without
 * `Occurrences`.
 */
const Rule = observer(function Rule({ rule, master }: { rule: RecurringTask; master: Task }) {
  const start = formatTimeYMD2(getRecurringStartDate(rule));
  return (
    <button type="button" className={css.rule} onClick={() => openTaskDetail(master._id, 'MasterTaskDetail')}>
      <span className={css.heading}>
        <span className={css.title}>{master.title}</span>
        <TagChip task={master} />
        {Boolean(master.reminderConfig.type) && <TipsView icon="icon_bell" />}
      </span>
      {master.detail && <span className={css.detail}>{master.detail}</span>}
      <Fact icon="icon_repeat" name="重复类型：" value={repeatStrFromRepeatInfo(getRepeatInfo(rule))} />
      <Fact icon="icon_time" name="起止时间：" value={`${start}-${getDeadline(getRecurringEndDate(rule))}`} />
    </button>
  );
});

const Fact = ({ icon, name, value }: { icon: GlyphName; name: string; value: string }) => (
  <span className={css.fact}>
    <IconFont name={icon} size={16} />
    {name}
    <span className={css.value}>{value}</span>
  </span>
);

/**
 * Not an observer itself: what can change has to arrive through the hooks or the props, as an
 * observable read directly in this body would not redraw it.
 */
function Occurrences({ rule, showUpcoming }: { rule: RecurringTask; showUpcoming: boolean }) {
  const { dialogStore } = useStores();
  // Tomorrow the same occurrences are overdue.
  useTodayUpdateContext();
  // Called before the early return below, since React needs the same hooks in the same order on
  // each render.
  const { overdue, current } = useOpenOccurrences(rule);
  const askToFinish = () =>
    dialogStore.show({
      title: '提示',
      detail: '确定要完成全部任务直到今天吗？',
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure: () => toastIfFailed(RecurringService.finishUntilYesterday(rule._id)),
    });

  // Counts both lists, whatever `showUpcoming` says. With 0 overdue, 2 current and `showUpcoming`
  // false the sum is 2: the rule isn't called ended, yet no section is drawn, as an empty overdue
  // list takes its heading and button with it.
  if (overdue.length + current.length === 0) return <p className={css.ended}>任务已结束</p>;
  return (
    <>
      <TaskSectionView
        title="已过期"
        data={overdue}
        textStyle={{ color: 'var(--warn)' }}
        renderRight={
          <button type="button" className={`small ${css.finish}`} onClick={askToFinish}>
            全部完成至今
            <IconFont name="icon_right" size={14} color="var(--main)" />
          </button>
        }
      />
      {showUpcoming && <TaskSectionView title="当前" data={current} />}
    </>
  );
}
