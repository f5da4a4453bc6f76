// Says that the server is there, and which version it is.
import { readFileSync } from 'node:fs';
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

const { version } = JSON.parse(readFileSync(new URL('../../package.json', import.meta.url), 'utf8')) as {
  version: string;
};

export const status = endpoint({
  path: 'public/status',
  access: 'none',
  body: v.object({}),
  handle: ({ now }) => success({ name: 'Kestova', version, time: new Date(now).toISOString() }),
});
