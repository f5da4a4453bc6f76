// What a task operation answers: its data, or why it was refused.
import { toast } from '#core/ports.ts';

/**
 * Each value equals its key, so `fail` can take the plain string where others write
 * `TaskErrorCode.X`; the type of the same name is the union of these values.
 */
export const TaskErrorCode = {
  NOT_FOUND: 'NOT_FOUND',
  INVALID_INPUT: 'INVALID_INPUT',
  VIRTUAL_NOT_SUPPORTED: 'VIRTUAL_NOT_SUPPORTED',
  SHARED_LIST_MOVE_FORBIDDEN: 'SHARED_LIST_MOVE_FORBIDDEN',
  REPEAT_REQUIRES_TIME: 'REPEAT_REQUIRES_TIME',
  RECURRING_RULE_MISSING: 'RECURRING_RULE_MISSING',
  WRITE_FAILED: 'WRITE_FAILED',
} as const;
export type TaskErrorCode = (typeof TaskErrorCode)[keyof typeof TaskErrorCode];

export interface TaskSuccess<T> {
  ok: true;
  data: T;
}

export interface TaskFailure {
  ok: false;
  code: TaskErrorCode;
  /** For the user. */
  message: string;
}

/**
 * `ok` tells the two apart: once it is checked, the compiler allows `data` on one side and `code`
 * and `message` on the other.
 */
export type TaskResult<T = void> = TaskSuccess<T> | TaskFailure;

/**
 * Without an argument the result is typed as having no data; with one, `data` keeps its type.
 */
export function ok(): TaskSuccess<void>;
export function ok<T>(data: T): TaskSuccess<T>;
export function ok(data?: unknown): TaskSuccess<unknown> {
  return { ok: true, data };
}

const fail = (code: TaskErrorCode, message: string): TaskFailure => ({ ok: false, code, message });

/**
 * Each refusal is one object made when the module loads and shared by whoever returns it, so it
 * must not be changed. Several can have one code: a missing task, sub-task and rule are all
 * NOT_FOUND, and only the message tells them apart.
 */
export const TASK_NOT_FOUND = fail('NOT_FOUND', '任务不存在或已删除');
export const SUB_TASK_NOT_FOUND = fail('NOT_FOUND', '子任务不存在');
export const RULE_NOT_FOUND = fail('NOT_FOUND', '周期任务不存在或已删除');
export const TITLE_EMPTY = fail('INVALID_INPUT', '标题不能为空');
export const TAG_NOT_FOUND = fail('INVALID_INPUT', '标签不存在');
export const NOTHING_TO_CHANGE = fail('INVALID_INPUT', '没有要修改的内容');
export const STATUS_INVALID = fail('INVALID_INPUT', '只能设为未完成、已完成或已放弃');
export const MASTER_STATUS_FIXED = fail(
  'INVALID_INPUT',
  '周期任务的规则不能直接完成，请到具体某一天的任务里操作',
);
export const LIST_NOT_FOUND = fail('INVALID_INPUT', '清单不存在');
export const DRAGGED_WITHOUT_TIME = fail('INVALID_INPUT', '拖拽的任务没有具体时间');
export const SUB_TASK_EMPTY = fail('INVALID_INPUT', '子任务内容不能为空');
export const END_BEFORE_START = fail('INVALID_INPUT', '结束日期不能早于开始日期');
export const VIRTUAL_NOT_SUPPORTED = fail('VIRTUAL_NOT_SUPPORTED', '请先打开这一天的任务再移动清单');
export const SHARED_LIST_MOVE_FORBIDDEN = fail('SHARED_LIST_MOVE_FORBIDDEN', '共享清单任务不可移出');
export const REPEAT_REQUIRES_TIME = fail('REPEAT_REQUIRES_TIME', '设置重复前需要先设置日期');
export const MASTER_MISSING = fail('RECURRING_RULE_MISSING', '周期任务缺少源任务');
export const SCHEDULE_WRITE_FAILED = fail('WRITE_FAILED', '修改日期失败，请重试');

const titles = new Map<TaskErrorCode, string>([
  [TaskErrorCode.SHARED_LIST_MOVE_FORBIDDEN, '无法移动'],
  [TaskErrorCode.REPEAT_REQUIRES_TIME, '无法设置重复'],
]);

/** Tells the user why it was refused. True when it succeeded. */
export function toastIfFailed<T>(result: TaskResult<T>): result is TaskSuccess<T> {
  // A code that `titles` lacks gets the general title: WRITE_FAILED shows '操作失败' above its own
  // message. Success shows nothing.
  if (!result.ok) toast.error({ text1: titles.get(result.code) ?? '操作失败', text2: result.message });
  return result.ok;
}
