// Everything that the server takes from outside. Tests put their own clock, chance and messengers in place.
import { randomBytes } from 'node:crypto';
import type { Log } from './log.ts';
import type { AskAi } from './review/connectAiService.ts';
import { type ReleaseHistory, releaseHistory } from './releases.ts';
import type { Random } from './secrets.ts';

interface CodeMessage {
  /** A phone number or an e-mail address. */
  to: string;
  code: string;
}
/** A gateway for SMS or mail would be another one. Rejects when the code did not go out. */
type SendCode = (message: CodeMessage) => Promise<void>;

interface WeChatUser {
  unionId: string;
  openId: string;
}
/** Whom an authorisation code of WeChat stands for. Only WeChat can tell, and this server doesn't reach it. */
type ExchangeWeChatCode = (code: string) => Promise<WeChatUser | null>;

export interface World {
  /** Epoch milliseconds. */
  clock: () => number;
  random: Random;
  log: Log;
  sendCode: SendCode;
  exchangeWeChatCode: ExchangeWeChatCode;
  /** null without a service: there are no reviews then. */
  askAi: AskAi | null;
  /** For all accounts together. */
  reviewsPerDay: number;
  /** Bytes of texts that an account sends in a day, and as many of pictures. Visitors have less. */
  bytesPerDay: number;
  /** Bytes of all pictures of an account. Visitors have less. */
  roomForPictures: number;
  /** Bytes that the disk of the data folder has left. */
  freeSpace: () => number;
  /** What opens the developers' test accounts: a pass phrase, "" for none at all, or null to keep them closed. */
  testAccountSecret: string | null;
  /** Off in tests, which register more accounts than a person would. */
  hasRateLimits: boolean;
  /** In a download, which comes in pages. */
  recordsPerPage: number;
  releaseHistory: ReleaseHistory;
  /** Of the Android package that phones get here; null without one. */
  packageVersion: () => string | null;
}

/** No SMS and no mail leave this machine: whoever runs the server reads the code there and passes it on. */
const showCodeOnConsole: SendCode = async ({ to, code }) => {
  console.log(`Code for ${to}: ${code} (valid for 10 minutes)`);
};

export const noWeChat: ExchangeWeChatCode = async () => null;

/** For tests: every code is a person of its own. Anybody could sign in as anybody with it. */
export const fakeWeChat: ExchangeWeChatCode = async (code) => ({
  unionId: `fake-union-${code}`,
  openId: `fake-open-${code}`,
});

export const realWorld: World = {
  clock: Date.now,
  random: randomBytes,
  log: () => {},
  sendCode: showCodeOnConsole,
  exchangeWeChatCode: noWeChat,
  askAi: null,
  reviewsPerDay: 100,
  bytesPerDay: 3_000_000_000,
  roomForPictures: 10_000_000_000,
  freeSpace: () => Infinity,
  testAccountSecret: null,
  hasRateLimits: true,
  recordsPerPage: 500,
  releaseHistory,
  packageVersion: () => null,
};
