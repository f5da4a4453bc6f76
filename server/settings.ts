// What the person who runs the server may set, all of it through the environment.
import { isIP } from 'node:net';
import type { AiService } from './review/connectAiService.ts';
import { StartError } from './StartError.ts';
import { realWorld } from './World.ts';

export interface Settings {
  port: number;
  /** Only this machine unless set: outside it, the app needs a certificate anyway. */
  host: string;
  dataFolder: string;
  /** Files with the certificate chain and its key, both in PEM form; together they switch HTTPS on. */
  certificate: { certFile: string; keyFile: string } | null;
  /** IP address of a reverse proxy, which says where calls come from. */
  proxy: string | null;
  /** Lets anybody in as anybody: a made-up WeChat, and test accounts without a pass phrase. */
  isTest: boolean;
  /** Pass phrase of the test accounts; without one they are closed, except in a test. */
  testAccountSecret: string | null;
  /** What writes the weekly reviews; without it there are none. */
  aiService: AiService | null;
  /** That it is asked for in a day, by all accounts together. */
  reviewsPerDay: number;
  /** Bytes for the pictures of each account. */
  roomForPictures: number;
}

const LAST_PORT = 65_535;
const GB = 1_000_000_000;

function readNumber(environment: NodeJS.ProcessEnv, name: string, unlessSet: number, most: number): number {
  const text = environment[name];
  const number = Number(text || unlessSet);
  if (Number.isInteger(number) && number >= 0 && number <= most) return number;
  throw new StartError(`${name} must be a number from 0 to ${most}; it is "${text}".`);
}

function readProxy({ KESTOVA_PROXY: proxy }: NodeJS.ProcessEnv): string | null {
  if (!proxy) return null;
  if (isIP(proxy) !== 0) return proxy;
  throw new StartError(`KESTOVA_PROXY must be an IP address, such as 127.0.0.1; it is "${proxy}".`);
}

function readAiService(environment: NodeJS.ProcessEnv): AiService | null {
  const { KESTOVA_AI_URL: address, KESTOVA_AI_KEY: key = '', KESTOVA_AI_MODEL: model } = environment;
  if (!address) return null;
  const url = URL.parse(address);
  // A name or a password in it belongs into the key.
  if (!url || !/^https?:$/.test(url.protocol) || url.username || url.password) {
    throw new StartError(
      'KESTOVA_AI_URL must be the address of an AI service, such as http://localhost:11434/v1.',
    );
  }
  if (!model) throw new StartError('KESTOVA_AI_URL needs a model too: name it in KESTOVA_AI_MODEL.');
  return { url, key, model };
}

export function readSettings(environment: NodeJS.ProcessEnv): Settings {
  const { KESTOVA_CERT: certFile, KESTOVA_KEY: keyFile } = environment;
  if (Boolean(certFile) !== Boolean(keyFile)) {
    throw new StartError(
      'HTTPS needs both files: the certificate in KESTOVA_CERT and its key in KESTOVA_KEY.',
    );
  }
  const isTest = environment.KESTOVA_TEST === '1';
  return {
    port: readNumber(environment, 'KESTOVA_PORT', 3000, LAST_PORT),
    host: environment.KESTOVA_HOST || 'localhost',
    dataFolder: environment.KESTOVA_DATA || 'data',
    certificate: certFile && keyFile ? { certFile, keyFile } : null,
    proxy: readProxy(environment),
    isTest,
    testAccountSecret: environment.KESTOVA_TEST_SECRET || (isTest ? '' : null),
    aiService: readAiService(environment),
    reviewsPerDay: readNumber(environment, 'KESTOVA_AI_LIMIT', realWorld.reviewsPerDay, 1_000_000),
    roomForPictures: readNumber(environment, 'KESTOVA_PICTURES', realWorld.roomForPictures / GB, 10_000) * GB,
  };
}
