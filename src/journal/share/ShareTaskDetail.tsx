// The poster of a task.
import { format } from 'date-fns/format';
import { observer } from 'mobx-react-lite';
import { imgUrlResizeH } from '#core/api/imageAddresses.ts';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { dateFromDateOnly, knownDay } from '#core/dates/day.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Task } from '#core/schema/Task.ts';
import { useCategoryFromTask } from '#lists/useCategoryFromTask.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { UploadType } from '#sync/storage/UploadType.ts';
import { sortSubTasks } from '#tasks/order/taskSort.ts';
import { getCheckListInfo, TaskStatus } from '#tasks/taskStatus.ts';
import { Picture } from '#ui/media/Picture.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import { posterNavBar, PosterPage } from './PosterPage.tsx';
import css from './ShareTaskDetail.module.css';

/**
 * The bar comes through `navProps` here, since no gate has to stand around it. `showSafeBottom` is
 * off because `PosterPage` already pads its button by the bottom inset; with both, the gap would
 * double.
 */
export const ShareTaskDetail = screenObserver<BaseStore, ScreenProps<RootRoutes, 'ShareTaskDetail'>>(
  BaseStore,
  function ShareTaskDetail({ route }) {
    // Only the id travels in the route, so the task is read from the database. A deleted task can
    // still be found there with a mark in `docStatus`, which is why finding it isn't enough; both
    // cases end in the blank block.
    const task = useObject(Task, route.params.taskid);
    return task && !isDeleted(task.docStatus) ? <TaskPoster task={task} /> : <div className={css.gone} />;
  },
  { navProps: posterNavBar('分享任务'), showSafeBottom: false },
);

/**
 * An observer, as are the parts below that read the task, so each renders again when something
 * observable it has read changes. An untitled task still needs a name for the share sheet, hence
 * the fallback in `subject`.
 */
const TaskPoster = observer(function TaskPoster({ task }: { task: Task }) {
  const pictures = uploadStore.picturesOf({ type: UploadType.task, oid: task._id }, task.attachment);
  return (
    <PosterPage
      action="分享任务"
      subject={task.title || '任务分享'}
      slogan="记录我的每一件事"
      scanHint="扫码，开始你的计划 ›"
    >
      <PosterHeader task={task} />
      {task.detail && <p className={css.detail}>{task.detail}</p>}
      {task.subTasks.length > 0 && <SubTasks task={task} />}
      {pictures.length > 0 && <Pictures urls={pictures} />}
    </PosterPage>
  );
});

/**
 * The line for the list and the line for the day are independent: a task outside any list drops
 * the first, one without a time drops the second. Title and badge are always there.
 */
const PosterHeader = observer(function PosterHeader({ task }: { task: Task }) {
  const { inList, listTitle } = useCategoryFromTask(task);
  const day = readDay(task);
  return (
    <header className={css.header}>
      <span className={css.sign}>
        <Check size={20} />
      </span>
      {inList && <p className={css.list}>{listTitle}</p>}
      <h2>{task.title}</h2>
      {day && (
        <p className={css.day}>
          {format(day, 'MM月dd日')} · {formatWeekDay(day.getDay())}
        </p>
      )}
      <StatusBadge status={task.status} />
    </header>
  );
});

/** Drawn here: the icon font is not in the picture. */
const Check = ({ size }: { size: number }) => (
  <svg viewBox="0 0 24 24" width={size} height={size} fill="none" stroke="currentColor" aria-hidden>
    <path d="M4.5 12.5l5 5L20 7" strokeWidth={3} strokeLinecap="round" strokeLinejoin="round" />
  </svg>
);

/** null for a task without a time. */
function readDay({ time, isWhole, dateOnly }: Task): Date | null {
  // A whole-day task is meant for a calendar day, while `time` is an instant that `format` reads
  // in the device's zone. Midnight of 8 March in Shanghai is still 7 March in London, so the
  // stored day goes first. For other tasks `dateOnly` is not consulted.
  const wholeDay = isWhole ? knownDay(dateOnly) : null;
  // `time` decides whether there is a day at all: without it the result is null even if `dateOnly`
  // is known. A whole-day task whose day is unknown falls back to `time`.
  return time && wholeDay ? dateFromDateOnly(wholeDay) : time;
}

/**
 * Whatever is neither finished nor abandoned counts as in progress, null included.
 */
function StatusBadge({ status }: { status: number | null }) {
  if (status === TaskStatus.Finished) return <p className={`${css.badge} ${css.finished}`}>已完成</p>;
  if (status === TaskStatus.Abandoned) return <p className={`${css.badge} ${css.abandoned}`}>已放弃</p>;
  return <p className={css.badge}>进行中</p>;
}

/**
 * The caption's numbers come from `getCheckListInfo`, the ticks from each sub-task's own status;
 * both must mean the same by finished, or the caption would contradict the rows.
 */
const SubTasks = observer(function SubTasks({ task }: { task: Task }) {
  const [finished, total] = getCheckListInfo(task.subTasks);
  return (
    <section className={css.section}>
      <h3 className={css.caption}>
        子任务
        <span>
          {finished} / {total}
        </span>
      </h3>
      <ul>
        {sortSubTasks(task.subTasks).map(({ subId, title, status }) => (
          <li key={subId} className={css.check} data-finished={status === TaskStatus.Finished}>
            <span className={css.mark}>{status === TaskStatus.Finished && <Check size={10} />}</span>
            <span className={css.checkTitle}>{title}</span>
          </li>
        ))}
      </ul>
    </section>
  );
});

/**
 * With 5 pictures, three are shown and the badge says "+2"; with exactly three there is no badge.
 */
const MOST_PICTURES = 3;
/** Pixels: a third of the widest poster, in three times its density. */
const PICTURE_HEIGHT = 318;

/**
 * `capturePoster` waits until every image in the poster is decoded, so each picture added here can
 * hold up the share sheet.
 */
const Pictures = ({ urls }: { urls: readonly string[] }) => (
  <section className={`${css.section} ${css.pictures}`}>
    {urls.slice(0, MOST_PICTURES).map((url) => (
      <Picture key={url} src={imgUrlResizeH(url, PICTURE_HEIGHT)} />
    ))}
    {urls.length > MOST_PICTURES && <span className={css.more}>+{urls.length - MOST_PICTURES}</span>}
  </section>
);
