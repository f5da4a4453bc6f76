// The calls around verification codes, bindings and web sign-in. `userid` is the signed-in account.
import * as v from 'valibot';
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';

const codeReply = v.object({ success: v.boolean(), msg: v.fallback(v.string(), '') });
/** `success` tells whether the code went out, or was right; `msg` is for the user otherwise. */
export type CodeReply = v.InferOutput<typeof codeReply>;

const bindCheck = v.object({ data: v.fallback(v.boolean(), false) });

const URL_VERSION_WEB = 'web/v1/';

const api = new Api();
const webApi = new Api().updateVersion(URL_VERSION_WEB);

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
