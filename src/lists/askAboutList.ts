// The question before a list is deleted or left. Sheets give way to it.
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { DialogStore } from '#services/dialogs/DialogStore.ts';
import { isOpenList } from '#tasks/recurring/listMoves.ts';

interface ListLike {
  readonly _id: string;
  readonly title: string;
}

/** `onSure` follows when the question has gone from the screen. */
export const askAboutList = (
  dialogStore: DialogStore,
  what: '删除清单' | '退出清单',
  { _id, title }: ListLike,
  onSure: () => void,
): void =>
  dialogStore.show({
    title: what,
    detail: `确定要${what}:【${title}】吗？${what === '删除清单' ? describeLoss(_id) : ''}`,
    cancelText: '取消',
    onPressCancel: () => {},
    sureText: '确定',
    onPressSure: onSure,
  });

/** Nothing goes with a sub-list: its tasks belong to the list that it is in. */
function describeLoss(listId: string): string {
  const tasks = activeObjects(currentOwner().realm, Task).filtered('categoryId == $0', listId).items;
  // A series is one task, however many days of it are stored.
  const count = new Set(tasks.map(({ _id, recurringTaskId }) => recurringTaskId ?? _id)).size;
  if (count === 0) return '';
  return `\n其中的${count}个任务会一起删除${isOpenList(listId) ? '，其他成员也会失去它们' : ''}。`;
}
