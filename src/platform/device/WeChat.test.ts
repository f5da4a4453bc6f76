import { beforeEach, expect, test } from 'vitest';
import { type MemoryWeChat, memoryWeChat } from '#platform/device/memory/memoryWeChat.ts';
import { secureRandom } from './device.ts';
import { WeChat, type WeChatSdk } from './WeChat.ts';

let sdk: MemoryWeChat;
let weChat: WeChat;

beforeEach(() => {
  sdk = memoryWeChat();
  weChat = new WeChat(sdk, secureRandom);
});

const names = () => sdk.calls.map(([name]) => name);
const page = { title: '邀请', description: '', webpageUrl: 'https://a.invalid', imageName: 'icon' };

test('registration happens once, and again only after a failure', async () => {
  sdk.result = false;
  expect(await weChat.registerApp('id', 'link')).toBe(false);
  await expect(weChat.isWXAppInstalled()).rejects.toThrow('registerApp required.');
  await expect(weChat.shareWebpage(page)).rejects.toThrow('registerApp required.');

  sdk.result = true;
  const both = await Promise.all([weChat.registerApp('id', 'link'), weChat.registerApp('id', 'link')]);
  expect([...both, await weChat.registerApp('id', 'link')]).toEqual([true, true, true]);
  expect(names()).toEqual(['registerApp', 'registerApp']);
  expect(await weChat.isWXAppInstalled()).toBe(true);
});

test('a grant counts only for the request that it answers, however quick it is', async () => {
  const quick: WeChatSdk = {
    ...sdk,
    async sendAuthRequest(scope, state) {
      await sdk.sendAuthRequest(scope, state);
      sdk.answer({ type: 'SendAuth.Resp', errCode: 0, code: 'planted', state: 'wechat_sdk_demo' });
      sdk.grant('own');
      return true;
    },
  };
  weChat = new WeChat(quick, secureRandom);
  expect((await weChat.sendAuthRequest('snsapi_userinfo')).code).toBe('own');
  await weChat.sendAuthRequest('snsapi_userinfo');
  const [first, second] = sdk.calls;
  expect(first?.[2]).not.toBe(second?.[2]);
});

test('a refusal and a call that does not reach WeChat reject, and nobody goes on listening', async () => {
  const open = new Set<unknown>();
  const watched: WeChatSdk = {
    ...sdk,
    sendAuthRequest: async () => open.size === 1 && sdk.result,
    subscribe(listener) {
      open.add(listener);
      const endListening = sdk.subscribe(listener);
      return () => {
        open.delete(listener);
        endListening();
      };
    },
  };
  weChat = new WeChat(watched, secureRandom);
  const refused = weChat.sendAuthRequest('snsapi_userinfo');
  sdk.answer({ type: 'SendAuth.Resp', errCode: -2 });
  await expect(refused).rejects.toMatchObject({ name: 'WechatError', code: -2, message: '-2' });

  sdk.result = false;
  await expect(weChat.sendAuthRequest('snsapi_userinfo')).rejects.toThrow('WeChat API invoke returns false.');
  expect(open.size).toBe(0);
});

test('a share goes to a chat unless told otherwise, and ends with its own answer', async () => {
  await weChat.registerApp('id', 'link');
  const share = weChat.shareWebpage(page);
  sdk.answer({ type: 'SendAuth.Resp', errCode: -2 });
  sdk.answer({ type: 'SendMessageToWX.Resp', errCode: 0 });
  expect((await share).type).toBe('SendMessageToWX.Resp');
  void weChat.shareLocalImage({ imageUrl: '/poster.png', scene: 1 });
  expect(sdk.calls.slice(1)).toEqual([
    ['shareWebpage', { ...page, scene: 0 }],
    ['shareLocalImage', { imageUrl: '/poster.png', scene: 1 }],
  ]);
});
