import sharp from 'sharp';
import { beforeEach, expect, test } from 'vitest';
import type { ThemeColors } from '#core/ports.ts';
import { loadAddress } from '#core/api/imageAddresses.ts';
import { contrast, parseHex } from '#ui/theme/color.ts';
import { createServer, type Server } from '../createServer.ts';
import { SyncClient } from '../testing/SyncClient.ts';
import { publishThemes } from './publishThemes.ts';
import { colorThemes, themeSets } from './themes.ts';

const UNKNOWN = 'f'.repeat(24);
const [set] = themeSets;
const { light, dark } = set!;

let server: Server;
let client: SyncClient;

beforeEach(() => {
  server = createServer({ dataFolder: ':memory:' });
  publishThemes(server.backend);
  client = new SyncClient(server, server.backend.accounts.create());
});

test('a new account has a light and a dark colour, and gets all others with its first sync', async () => {
  await client.download();
  const [preference] = server.backend.records.list(client.userId, 'Preference');
  expect(client.get('Theme', preference!.themeId as string)).toMatchObject({ type: 'pure', isDark: false });
  expect(client.get('Theme', preference!.darkThemeId as string)).toMatchObject({
    type: 'pure',
    isDark: true,
  });
  expect([...client.held.keys()].filter((key) => key.startsWith('Theme '))).toHaveLength(12);
});

test('a start sends only those colours that have changed since the last one', async () => {
  const [changed] = colorThemes;
  server.backend.records.put('Theme', { ...changed!, title: '', updatedAt: '2025-03-07T00:00:00.000Z' });
  await client.download();
  publishThemes(server.backend);
  await client.download();
  expect(client.pages).toMatchObject([{ data: { single: [{ changes: [{ title: changed!.title }] }] } }]);
});

test.each([
  ['list', { category: '风景', pageSize: 3 }, { themes: [{ _id: light._id }, { _id: dark._id }, {}] }],
  ['detail', { themeId: dark._id }, { theme: dark }],
  [
    'apply',
    { themeId: dark._id, skipPreference: true },
    { theme: dark, themeId: dark._id, field: 'darkThemeId' },
  ],
  ['applied', { themeIds: [UNKNOWN, light._id, light._id] }, { themes: [light] }],
  ['sets', { page: 8, pageSize: 1 }, { sets: [{ name: '初雪', light: { isDark: false } }] }],
  [
    'applySet',
    { setId: set!._id, skipPreference: true },
    { light, dark, themeId: light._id, darkThemeId: dark._id },
  ],
])('the call "%s" answers with official themes and leaves the settings alone', async (path, body, data) => {
  const before = server.backend.records.list(client.userId, 'Preference');
  expect(await client.call(`themeMarket/${path}`, body)).toMatchObject({ statusCode: '10000', data });
  expect(server.backend.records.list(client.userId, 'Preference')).toEqual(before);
});

test.each([
  ['detail', { themeId: UNKNOWN }],
  ['apply', { themeId: UNKNOWN }],
  ['applySet', { setId: light._id }],
])('the call "%s" refuses what is not there', async (path, body) => {
  expect(await client.call(`themeMarket/${path}`, body)).toMatchObject({ statusCode: '10001' });
});

const MOST_BYTES = 150_000;
/** Share of a picture on which a text must be readable. */
const READABLE = 0.99;

/** As the app shows it: the theme's ground veils what `imgOpacity` leaves away. */
async function readableShare(
  picture: Uint8Array,
  opacity: number,
  { bg, title, subTitle }: ThemeColors,
): Promise<number> {
  const { data } = await sharp(picture)
    .resize({ width: 240 })
    .removeAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  const [ground, titleInk, subTitleInk] = [bg, title, subTitle].map((color) => parseHex(color)!);
  const veiled = (value: number, under: number) => value * opacity + under * (1 - opacity);
  let readable = 0;
  for (let at = 0; at < data.length; at += 3) {
    const behind = {
      r: veiled(data[at]!, ground!.r),
      g: veiled(data[at + 1]!, ground!.g),
      b: veiled(data[at + 2]!, ground!.b),
    };
    if (contrast(titleInk!, behind) >= 4.5 && contrast(subTitleInk!, behind) >= 3) readable += 3;
  }
  return readable / data.length;
}

test.each(themeSets.flatMap(({ light, dark }) => [light, dark]))(
  'the pictures of $title load fast, and texts can be read on them',
  async ({ phoneImg, padImg, padLandImg, webImg, coverImg, imgOpacity, colors }) => {
    const addresses = new Set([phoneImg, padImg, padLandImg, webImg, coverImg].filter(Boolean) as string[]);
    for (const address of addresses) {
      const response = await server.handle(new Request(loadAddress(address)));
      expect(response.status, address).toBe(200);
      const picture = new Uint8Array(await response.arrayBuffer());
      expect(picture.length, address).toBeLessThanOrEqual(MOST_BYTES);
      const readable = await readableShare(picture, (imgOpacity as number) / 100, colors as ThemeColors);
      expect(readable, address).toBeGreaterThan(READABLE);
    }
  },
);
