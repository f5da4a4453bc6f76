// Whom a WeChat authorisation code stands for. Only WeChat can tell, and this server doesn't reach it.

interface WeChatUser {
  unionId: string;
  openId: string;
}
export type ExchangeWeChatCode = (code: string) => Promise<WeChatUser | null>;

export const noWeChat: ExchangeWeChatCode = async () => null;

/** For tests: every code is a person of its own. Anybody could sign in as anybody with it. */
export const fakeWeChat: ExchangeWeChatCode = async (code) => ({
  unionId: `fake-union-${code}`,
  openId: `fake-open-${code}`,
});
