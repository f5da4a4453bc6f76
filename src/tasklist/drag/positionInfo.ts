// What the layout of a draggable list must know of each record.
import { TaskStatus } from '#tasks/taskStatus.ts';
import {
  CELL_HEIGHT,
  CELL_HEIGHT_DETAIL,
  DRAWER_CATEGORY_CELL_HEIGHT,
  DraggerWeekCellHeight,
} from './dragSizes.ts';

export interface PositionInfo {
  id: string;
  /** Tells apart the rows of one list. */
  key: string;
  height: number;
  isIgnore: boolean;
}

interface PositionedTask {
  readonly _id: string;
  readonly status?: number | null;
  readonly detail?: string | null;
  readonly isVirtual?: boolean;
  readonly time?: Date | string | null;
}

interface PositionedList {
  readonly _id: string;
}

/** Occurrences that are not stored yet all have the id of their master. */
export const makeTaskUniqueId = (task: PositionedTask): string =>
  task.isVirtual ? `${task._id}${String(task.time)}` : task._id;

const taskInfo = (task: PositionedTask, height: number): PositionInfo => ({
  id: task._id,
  key: makeTaskUniqueId(task),
  height,
  isIgnore: task.status !== TaskStatus.Normal,
});

const listInfo = ({ _id }: PositionedList, height: number): PositionInfo => ({
  id: _id,
  key: _id,
  height,
  isIgnore: false,
});

export const makePositionInfoFromTask = (task: PositionedTask): PositionInfo =>
  taskInfo(task, task.detail ? CELL_HEIGHT_DETAIL : CELL_HEIGHT);

export const makePositionInfoFromWeekTask = (task: PositionedTask): PositionInfo =>
  taskInfo(task, DraggerWeekCellHeight);

export const makePositionInfoFromTaskCategory = (list: PositionedList): PositionInfo =>
  listInfo(list, CELL_HEIGHT);

export const makePositionInfoFromTaskCategoryDrawer = (list: PositionedList): PositionInfo =>
  listInfo(list, DRAWER_CATEGORY_CELL_HEIGHT);
