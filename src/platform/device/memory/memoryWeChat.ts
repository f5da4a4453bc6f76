// The WeChat SDK of the tests: it takes every call and answers when the test says so.
import type { WeChatResponse, WeChatSdk } from '#platform/device/WeChat.ts';
import { listeners } from '#platform/listeners.ts';

export interface MemoryWeChat extends WeChatSdk {
  /** What was asked of it, in order: the call's name, then its arguments. */
  readonly calls: unknown[][];
  /** What every call resolves to. */
  result: boolean;
  answer(response: WeChatResponse): void;
  /** A user who agrees to the last authorisation request. */
  grant(code: string): void;
}

export function memoryWeChat(): MemoryWeChat {
  const { subscribe, notify } = listeners<WeChatResponse>();
  const take =
    (name: string) =>
    async (...given: unknown[]) => {
      sdk.calls.push([name, ...given]);
      return sdk.result;
    };
  const sdk: MemoryWeChat = {
    calls: [],
    result: true,
    registerApp: take('registerApp'),
    isWXAppInstalled: take('isWXAppInstalled'),
    sendAuthRequest: take('sendAuthRequest'),
    shareWebpage: take('shareWebpage'),
    shareLocalImage: take('shareLocalImage'),
    subscribe,
    answer: notify,
    grant(code) {
      const state = sdk.calls.findLast(([name]) => name === 'sendAuthRequest')?.[2] as string;
      notify({ type: 'SendAuth.Resp', errCode: 0, code, state });
    },
  };
  return sdk;
}
