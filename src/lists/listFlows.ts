// Creating a list, renaming one and adding a sub-list: one line each, taken exactly as typed. The sheet closes when the text
// is safe, and stays open with it otherwise.
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import {
  createEasyTaskListDoc,
  queryEasyTaskListDoc,
  updateEasyTaskListDoc,
} from '#core/records/taskListDocs.ts';
import { SUB_LIST, TASK_LIST_TITLE_MAX_LENGTH } from '#core/schema/TaskCategory.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { easyTaskListModalStore } from '#ui/overlays/easyTaskListModalStore.ts';
import { Loading } from '#ui/overlays/Loading.tsx';
import { refuseEmpty, showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';

/** A list or its plain copy. */
interface ListLike {
  readonly _id: string;
  readonly title: string;
}

export function toAddCategoryList(): void {
  const listId = newObjectId();
  easyTaskListModalStore.show({
    title: '',
    navTitle: '创建清单',
    placeHolder: '清单名称',
    maxLength: TASK_LIST_TITLE_MAX_LENGTH,
    async onEditText(title, close) {
      if ((await createCategoryListAndSync({ listId, title })) === 'success') close();
    },
  });
}

export function toModifyCategoryList({ _id, title }: ListLike): void {
  if (!queryEasyTaskListDoc(_id)) return;
  easyTaskListModalStore.show({
    title,
    navTitle: '修改清单',
    placeHolder: '清单名称',
    maxLength: TASK_LIST_TITLE_MAX_LENGTH,
    onEditText(text, close) {
      if (refuseEmpty(text)) return;
      const list = findList(_id);
      if (!list) return;
      // Another device may have renamed it since: who confirms the name as it was has not changed it.
      if (text !== title) currentOwner().realm.write(() => updateEasyTaskListDoc(list, { title: text }));
      close();
    },
  });
}

/** `onCreated` gets the sub-list's id, in the same transaction. */
export function toAddSubCategoryList(
  { _id: mainListId }: Pick<ListLike, '_id'>,
  onCreated?: (id: string) => void,
): void {
  easyTaskListModalStore.show({
    title: '',
    navTitle: '添加分类',
    placeHolder: '分类名称',
    maxLength: TASK_LIST_TITLE_MAX_LENGTH,
    onEditText(title, close) {
      if (refuseEmpty(title) || !findList(mainListId)) return;
      currentOwner().realm.write(() => {
        const { _id } = createEasyTaskListDoc({ _id: newObjectId(), title, type: SUB_LIST, mainListId });
        onCreated?.(_id);
      });
      close();
    },
  });
}

/** Another device may have deleted the list while the user typed. */
function findList(id: string) {
  const list = queryEasyTaskListDoc(id);
  if (!list) showToastError({ text1: '清单不存在' });
  return list;
}

/**
 * The server makes the list; the sync that follows brings it here. The user has been told of whatever went wrong. By the id the
 * server knows a list that it has made already, when only its answer was lost.
 */
async function createCategoryListAndSync(list: {
  listId: string;
  title: string;
}): Promise<'empty' | 'fail' | 'success'> {
  if (refuseEmpty(list.title)) return 'empty';
  const { success, errCode } = await new Api().post(API_PATHS.POST_ACTIVITY_CREATE, list);
  if (!success) {
    // A refusal was shown by the API client, in the server's words.
    if (errCode === NETWORK_FAILURE) showToastError({ text1: '网络异常，请稍后重试' });
    return 'fail';
  }
  showToastSuccess({ text1: '创建成功' });
  Loading.show();
  try {
    await syncHandler.sync({ hideToast: true, forceSync: true });
  } finally {
    Loading.hide();
  }
  return 'success';
}
