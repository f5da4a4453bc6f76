// The question before a list is deleted or left. Sheets give way to it.
import type { DialogStore } from '#services/dialogs/DialogStore.ts';

/** `onSure` follows when the question has gone from the screen. */
export const askAboutList = (
  dialogStore: DialogStore,
  what: '删除清单' | '退出清单',
  listTitle: string,
  onSure: () => void,
): void =>
  dialogStore.show({
    title: what,
    detail: `确定要${what}:【${listTitle}】吗？`,
    cancelText: '取消',
    onPressCancel: () => {},
    sureText: '确定',
    onPressSure: onSure,
  });
