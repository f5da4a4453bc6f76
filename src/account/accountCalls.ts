// The calls around accounts, and what their answers say. `uid` and `userid` are the signed-in account.
import * as v from 'valibot';
import { Api } from '#core/api/Api.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import type { UserDeviceInfo } from '#core/shared/GlobalConst.ts';
import { device } from '#platform/device/device.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';

const URL_VERSION_WEB = 'web/v1/';

const api = new Api();
const webApi = new Api().updateVersion(URL_VERSION_WEB);

const account = v.object({
  userId: v.custom<ObjectId>(isObjectId),
  token: v.pipe(v.string(), v.nonEmpty()),
});
type Account = v.InferOutput<typeof account>;

const BUSINESS_ERROR = '10001';
const UNAUTHORIZED = 401;
const ACCOUNT_DELETED = '410';

/** The account that a sign-in or a registration gives; null when the call failed or gives none. */
export function readAccount({ success, data }: ApiResult): Account | null {
  const read = v.safeParse(account, data);
  return success && read.success ? read.output : null;
}

/** The server said no. No answer, another status and an unreadable one say nothing about the account. */
export const isRefused = ({ success, status, statusCode }: ApiResult): boolean =>
  !success && (status === UNAUTHORIZED || statusCode === BUSINESS_ERROR);

/** On another device. */
export const isAccountDeleted = ({ statusCode }: ApiResult): boolean => statusCode === ACCOUNT_DELETED;

/** Tells the user why a call failed, unless the server client has done so already. */
export function showFailure(result: ApiResult, otherwise: string): void {
  if (isRefused(result) && result.message) return;
  toast.error({ text1: result.errMsg || otherwise });
}

/** For changes of the account: what the server refuses, its client has told the user. */
export function showUnlessRefused(result: ApiResult | null): void {
  if (!result || !isRefused(result)) toast.error({ text1: '网络错误，请稍后重试' });
}

/** The user's consent in WeChat, which the server exchanges for the person. null: there is none, and the user knows. */
export async function askWeChat(): Promise<string | null> {
  let code: string | undefined;
  try {
    code = (await device.weChat?.sendAuthRequest('snsapi_userinfo'))?.code;
  } catch (error) {
    AppLogger.warn('微信授权失败', error);
  }
  if (!code) toast.error({ text1: '登录失败!' });
  return code || null;
}

/** What proves who signs in. */
export type SignInProof =
  | { phoneNumber: string; smsCode: string }
  | { email: string; emailCode: string }
  | { wxCode: string };

/** An account that the server has to make anew, with the ids that its records have on this device. */
export interface KnownAccount {
  userId: string;
  preferenceId: string | undefined;
  userDataId: string | undefined;
  listIds: readonly string[];
}

interface SessionMemory {
  /** Whose token it is. */
  userId?: string;
  known?: KnownAccount;
  /** Sessions that were signed out on this device. */
  ended?: readonly string[];
}

/** The calls that end with an account, or describe the device to the server. */
export const HttpUtils = {
  /** `known`: the visitor's account that this device has already. */
  postRegisterVisitor: (known?: KnownAccount & { token: string }): Promise<ApiResult> =>
    api.post(API_PATHS.POST_REGISTER_VISITOR, { known }, false),

  /** `memory`: what a server that goes on from a backup may have lost. */
  postLoginWithToken: (token: string, memory: SessionMemory = {}): Promise<ApiResult> =>
    api.post(API_PATHS.POST_AUTH_LOGIN_WITH_TOKEN, { token, ...memory }, false),

  /** `known`: what this device still has of the account, in case the server has nothing of it. */
  postLoginV2: (body: { uid: string; known?: KnownAccount } & SignInProof): Promise<ApiResult> =>
    api.post(API_PATHS.POST_LOGIN_V2, body),

  /** The token opens nothing any more. */
  postSignOut: (token: string): Promise<ApiResult> => api.post(API_PATHS.POST_SIGN_OUT, { token }, false),

  postTestAccount: (body: { uid: string; name: string; secret: string }): Promise<ApiResult> =>
    api.post(API_PATHS.POST_TEST_ACCOUNT, body),

  postImpersonate: (code: string): Promise<ApiResult> =>
    api.post(API_PATHS.POST_IMPERSONATE, { code }, false),

  postConfigApp: (body: { deviceInfo?: UserDeviceInfo } = {}): Promise<ApiResult> =>
    api.post(API_PATHS.POST_CONFIG_APP, body),
};

const codeReply = v.object({ success: v.boolean(), msg: v.fallback(v.string(), '') });
/** `success` tells whether the code went out, or was right; `msg` is for the user otherwise. */
export type CodeReply = v.InferOutput<typeof codeReply>;

const bindCheck = v.object({ data: v.fallback(v.boolean(), false) });

/** null: the call failed. */
async function askAboutCode(path: string, body: object): Promise<CodeReply | null> {
  const { success, data } = await api.post(path, body);
  const reply = v.safeParse(codeReply, data);
  return success && reply.success ? reply.output : null;
}

/** Whether the phone number or address is free for this account. null: the call failed. */
async function mayBind(path: string, body: object): Promise<boolean | null> {
  const { success, data } = await api.post(path, body);
  if (!success) return null;
  const reply = v.safeParse(bindCheck, data);
  return reply.success && reply.output.data;
}

export const sendCodeApi = (body: { phoneNumber: string }): Promise<CodeReply | null> =>
  askAboutCode(API_PATHS.POST_SEND_SMS_CODE, body);

export const verifyCodeApi = (body: { smsCode: string; phoneNumber: string }): Promise<CodeReply | null> =>
  askAboutCode(API_PATHS.POST_VERIFY_SMS_CODE, body);

export const sendEmailCodeApi = (body: { email: string }): Promise<CodeReply | null> =>
  askAboutCode(API_PATHS.POST_EMAIL_SEND_CODE, body);

export const verifyEmailCodeApi = (body: { email: string; code: string }): Promise<CodeReply | null> =>
  askAboutCode(API_PATHS.POST_EMAIL_VERIFY_CODE, body);

export const verifyPhoneIsBind = (body: { userid: string; phoneNumber: string }): Promise<boolean | null> =>
  mayBind(API_PATHS.POST_AUTH_VERIFY_PHONE, body);

export const verifyEmailCanBindApi = (body: { userid: string; email: string }): Promise<boolean | null> =>
  mayBind(API_PATHS.POST_AUTH_VERIFY_EMAIL, body);

export const bindPhoneApi = (body: {
  userid: string;
  phoneNumber: string;
  smsCode: string;
}): Promise<ApiResult> => api.post(API_PATHS.POST_AUTH_VERIFY_PHONE_BIND, body);

export const bindEmailApi = (body: {
  userid: string;
  email: string;
  emailCode: string;
}): Promise<ApiResult> => api.post(API_PATHS.POST_AUTH_VERIFY_EMAIL_BIND, body);

export const bindWechatApi = (body: { userid: string; wxCode: string }): Promise<ApiResult> =>
  api.post(API_PATHS.POST_AUTH_VERIFY_WECHAT_BIND, body);

export const getQrLoginSessionInfoApi = (sessionId: string): Promise<ApiResult> =>
  webApi.post('auth/qrlogin/session-info', { sessionId });

export const confirmQrLoginApi = (sessionId: string): Promise<ApiResult> =>
  webApi.post('auth/qrlogin/confirm', { sessionId });
