// The data actions of the developers' page, and what the developer is told of them.
import { format } from 'date-fns';
import { formatDateToYMD } from '#core/dates/day.ts';
import { Logger } from '#core/diagnostics/Logger.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { askBefore } from '#devtools/page/askBefore.ts';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { createManyTasks, TASK_COUNT } from './createManyTasks.ts';
import { printRecurringSortReport } from './printRecurringSortReport.ts';
import { seedStoreScreenshots } from './seedStoreScreenshots.ts';
import { generateTestDiaries } from './testDiaries.ts';

const log = new Logger('[测试] ');

/**
 * The write sits in the callback handed to `askBefore`, so this call by itself changes no data.
 * Question, write and toast all use the same `day` and `TASK_COUNT`, so the text cannot drift from
 * what is written.
 */
export const confirmCreateTasks = (day: Date): void =>
  askBefore(
    {
      title: '批量创建任务',
      detail: `将在 ${formatDateToYMD(day)} 写入 ${TASK_COUNT} 条全天普通任务。`,
      sureText: '创建',
    },
    () => {
      // The success toast comes after the write, so a throw skips it and ends in the log and the
      // error toast.
      try {
        createManyTasks(day);
        showToastSuccess({ text1: `已在 ${format(day, 'MM-dd')} 创建 ${TASK_COUNT} 条任务` });
      } catch (error) {
        log.error('创建今日任务失败:', error);
        showToastError({ text1: '创建失败，请查看日志' });
      }
    },
  );

export function writeTestDiaries(): void {
  try {
    const { created, skipped } = generateTestDiaries();
    log.log(`生成日记完成：created=${created}, skipped=${skipped}`);
    // Running this twice on one day gives 19 created and 1 skipped on an empty account, then 0 and
    // 20. The second line of the toast is left out when nothing was skipped.
    showToastSuccess({
      text1: `已生成 ${created} 篇测试日记`,
      text2: skipped > 0 ? `跳过 ${skipped} 篇（日期已有日记）` : undefined,
    });
  } catch (error) {
    log.error('生成日记失败:', error);
    showToastError({ text1: '生成失败，请查看日志' });
  }
}

export function writeStoreScreenshots(): void {
  const { realm, user } = SharedCommon;
  // Both are passed on as arguments, so without either one this stops before any row is touched.
  if (!realm || !user) {
    showToastError({ text1: '还没有登录' });
    return;
  }
  try {
    const { diaries, anniversaries } = seedStoreScreenshots(realm, user);
    showToastSuccess({
      text1: '已写入商店截图数据',
      text2: `日记 ${diaries} 篇，纪念日 ${anniversaries} 个，月历、四象限和周记也铺好了`,
    });
  } catch (error) {
    log.error('商店截图数据失败:', error);
    showToastError({ text1: '写入失败，请查看日志' });
  }
}

export function reportRecurringSort(): void {
  const { realm, user } = SharedCommon;
  if (!realm || !user) {
    showToastError({ text1: '还没有登录' });
    return;
  }
  // The report compares ids, hence `user._id` and not the user. The count includes series that
  // have no master task.
  const count = printRecurringSortReport(realm, user._id);
  showToastSuccess({ text1: `已打印 ${count} 条周期规则`, text2: '控制台搜索 [周期排序]' });
}
