// A new list is made by the server; the sync that follows brings it here.
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { Loading } from '#ui/overlays/Loading.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { refuseEmpty } from './refuseEmpty.ts';

/** The user has been told of whatever went wrong. */
export async function createCategoryListAndSync(title: string): Promise<'empty' | 'fail' | 'success'> {
  if (refuseEmpty(title)) return 'empty';
  const { success, errCode } = await new Api().post(API_PATHS.POST_ACTIVITY_CREATE, { title });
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
