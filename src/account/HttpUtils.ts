// The calls that end with an account, or describe the device to the server.
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import type { UserDeviceInfo } from '#core/shared/GlobalConst.ts';

/** What proves who signs in. */
export type SignInProof =
  | { phoneNumber: string; smsCode: string }
  | { email: string; emailCode: string }
  | { wxCode: string };

/** An account that the server has to make anew, with the ids that its records have on this device. */
export interface KnownAccount {
  userId: string;
  token: string;
  preferenceId: string | undefined;
  userDataId: string | undefined;
  listIds: readonly string[];
}

const api = new Api();

/** `uid` is the account that is signed in when the call is made. */
export const HttpUtils = {
  /** `known`: the visitor's account that this device has already. */
  postRegisterVisitor: (known?: KnownAccount): Promise<ApiResult> =>
    api.post(API_PATHS.POST_REGISTER_VISITOR, { known }, false),

  postLoginWithToken: (token: string): Promise<ApiResult> =>
    api.post(API_PATHS.POST_AUTH_LOGIN_WITH_TOKEN, { token }, false),

  postLoginV2: (body: { uid: string } & SignInProof): Promise<ApiResult> =>
    api.post(API_PATHS.POST_LOGIN_V2, body),

  postTestAccount: (body: { uid: string; name: string; secret: string }): Promise<ApiResult> =>
    api.post(API_PATHS.POST_TEST_ACCOUNT, body),

  postImpersonate: (code: string): Promise<ApiResult> =>
    api.post(API_PATHS.POST_IMPERSONATE, { code }, false),

  postConfigApp: (body: { deviceInfo?: UserDeviceInfo } = {}): Promise<ApiResult> =>
    api.post(API_PATHS.POST_CONFIG_APP, body),
};
