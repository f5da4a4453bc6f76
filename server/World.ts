// Everything that the server takes from outside. Tests put their own clock, chance and messengers in place.
import { randomBytes } from 'node:crypto';
import { type SendCode, showCodeOnConsole } from './accounts/sendCode.ts';
import { type ExchangeWeChatCode, noWeChat } from './accounts/weChat.ts';
import type { Log } from './log.ts';
import type { Random } from './random.ts';

export interface World {
  /** Epoch milliseconds. */
  clock: () => number;
  random: Random;
  log: Log;
  sendCode: SendCode;
  exchangeWeChatCode: ExchangeWeChatCode;
  /** What opens the developers' test accounts: a pass phrase, "" for none at all, or null to keep them closed. */
  testAccountSecret: string | null;
  /** Off in tests, which register more accounts than a person would. */
  hasRateLimits: boolean;
  /** In a download, which comes in pages. */
  recordsPerPage: number;
}

export const realWorld: World = {
  clock: Date.now,
  random: randomBytes,
  log: () => {},
  sendCode: showCodeOnConsole,
  exchangeWeChatCode: noWeChat,
  testAccountSecret: null,
  hasRateLimits: true,
  recordsPerPage: 500,
};
