// The task that the quick create sheet is about to make: its title, and what was chosen for it. The choices outlast a task,
// so that several can be entered one after the other.
import { makeAutoObservable, observableRef } from 'mobx';
import { UnsentText } from '#account/UnsentText.ts';
import { CreateTaskSource } from '#core/constants.ts';
import { endOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { queryTagDoc } from '#core/records/taskDocs.ts';
import { queryEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import type { Tag } from '#core/schema/Tag.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { NewTaskStart } from '#services/dialogs/taskSheetStores.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { refuseEmpty, showToastError } from '#ui/overlays/showToast.ts';

interface Choices extends DateSheetResult {
  level: number | null;
  tag: Tag | null;
  categoryId: string | null;
  subCategoryId: string | null;
  source: CreateTaskSource;
}

export const NO_SCHEDULE: DateSheetResult = {
  time: null,
  isWhole: true,
  repeatInfo: { repeat: RepeatType.None },
  endDate: null,
  reminderConfig: {},
};

export class NewTaskDraft {
  choices = choicesFrom({});
  private readonly words = new UnsentText('unsentTask');

  constructor() {
    makeAutoObservable<this, 'words'>(this, { choices: observableRef, words: false });
  }

  /** The account may have left a title at its last start. */
  open(userId: string): void {
    void this.words.open(userId);
  }

  get title(): string {
    return this.words.text;
  }

  /** A title that was not sent stays. */
  begin(start: NewTaskStart): void {
    this.choices = choicesFrom(start);
  }

  setTitle(title: string): void {
    this.words.change(title);
  }

  choose(choices: Partial<Choices>): void {
    this.choices = { ...this.choices, ...choices };
  }

  /** True when the task is stored. Otherwise the user is told why, and the title stays. */
  submit(): boolean {
    const title = this.title.trim();
    if (refuseEmpty(title) || !createTask(title, this.choices)) return false;
    this.setTitle('');
    return true;
  }
}

const choicesFrom = (start: NewTaskStart): Choices => ({
  ...NO_SCHEDULE,
  time: start.date ?? null,
  level: start.level ?? null,
  tag: null,
  categoryId: start.categoryId ?? null,
  subCategoryId: start.subCategoryId ?? null,
  source: start.source ?? CreateTaskSource.HOME,
});

function createTask(title: string, choices: Choices): boolean {
  const { isWhole, repeatInfo, endDate, reminderConfig, level } = choices;
  const time = choices.time && isWhole ? endOfDay(choices.time) : choices.time;
  try {
    const result = TaskService.create({
      task: {
        _id: newObjectId(),
        title,
        status: TaskStatus.Normal,
        detail: '',
        level: level ?? 0,
        time,
        isWhole,
        repeat: repeatInfo.repeat,
        reminderConfig,
        ...whatIsLeftOf(choices),
        sortTime: time?.getTime(),
        sortCreatedAt: Date.now(),
        updatedBy: currentOwner().user,
      },
      repeatInfo,
      endDate,
    });
    return toastIfFailed(result);
  } catch (error) {
    AppLogger.error('新任务保存失败', error);
    showToastError({ text1: '创建失败，请稍后重试' });
    return false;
  }
}

/** A sync may have deleted the list or the tag since they were chosen. In a list that is gone nobody would see the task. */
function whatIsLeftOf({ tag: chosen, categoryId, subCategoryId }: Choices) {
  const tag = chosen && queryTagDoc(chosen._id);
  const list = categoryId ? queryEasyTaskListDoc(categoryId) : null;
  const subList = list && subCategoryId ? queryEasyTaskListDoc(subCategoryId) : null;
  return { tag, tagId: tag?._id, categoryId: list?._id, subCategoryId: subList?._id };
}
