// Lets a browser that shows a QR code into the user's account, once the user has seen who asks.
import { format } from 'date-fns/format';
import { isValid } from 'date-fns/isValid';
import * as v from 'valibot';
import type { ConfirmDialogs } from '#account/ConfirmDialogs.ts';
import { confirmQrLoginApi, getQrLoginSessionInfoApi, showFailure } from '#account/accountCalls.ts';
import { checkSignIn } from '#account/checkSignIn.ts';
import { toast } from '#core/ports.ts';

const text = v.fallback(v.string(), '');
const sessionInfo = v.object({ clientIp: text, userAgent: text, createdAt: text });
type SessionInfo = v.InferOutput<typeof sessionInfo>;

/** Edge names Chrome too, and everybody names Safari: the first that matches tells the truth. */
const BROWSERS = [/Edg\/[\d.]+/, /Chrome\/[\d.]+/, /Firefox\/[\d.]+/, /Version\/[\d.]+.*Safari/];
const SYSTEMS = [/Windows NT [\d.]+/, /Mac OS X [\d._]+/, /Android [\d.]+/, /iPhone OS [\d_]+/, /Linux/];
const LONGEST_UNKNOWN = 48;
const LONGEST = 72;

/** Shows no dialog when nobody can tell which browser asks. */
export async function handleWebLoginConfirm(sessionId: string, dialogStore: ConfirmDialogs): Promise<void> {
  if (sessionId === '') return;
  const result = await getQrLoginSessionInfoApi(sessionId);
  const info = v.safeParse(sessionInfo, result.data);
  if (!result.success || !info.success) {
    showFailure(result, '二维码已失效，请刷新后重试');
    return;
  }
  await dialogStore.offer({
    title: '网页登录确认',
    detail: describeRequest(info.output),
    cancelText: '取消',
    cancelProps: { color: '#E34d59' },
    onPressCancel: () => {},
    sureText: '确认登录',
    sureProps: { color: '#169689' },
    onPressSure: checkSignIn(() => confirm(sessionId)),
  });
}

async function confirm(sessionId: string): Promise<void> {
  const result = await confirmQrLoginApi(sessionId);
  if (result.success) toast.success({ text1: '网页登录成功' });
  else showFailure(result, '登录确认失败，请重试');
}

function describeRequest({ clientIp, userAgent, createdAt }: SessionInfo): string {
  const time = new Date(createdAt);
  return [
    '是否允许在网页端登录Kestova？',
    '',
    '请确认是您本人操作，确认后网页端将获得您的账号访问权限。',
    '',
    `发起方 IP：${clientIp.trim() || '未知'}`,
    `设备：${describeBrowser(userAgent)}`,
    `时间：${isValid(time) ? format(time, 'MM-dd HH:mm:ss') : '未知'}`,
  ].join('\n');
}

/** Names a browser and its system, so that the user recognises their own. */
export function describeBrowser(userAgent: string): string {
  const text = userAgent.trim();
  if (text === '') return '未知设备';
  const browser = firstMatch(text, BROWSERS) ?? text.slice(0, LONGEST_UNKNOWN);
  const system = firstMatch(text, SYSTEMS)?.replaceAll('_', '.');
  const device = system ? `${browser} · ${system}` : browser;
  return device.length > LONGEST ? `${device.slice(0, LONGEST)}…` : device;
}

function firstMatch(text: string, patterns: readonly RegExp[]): string | undefined {
  for (const pattern of patterns) {
    const match = pattern.exec(text);
    if (match) return match[0];
  }
  return undefined;
}
