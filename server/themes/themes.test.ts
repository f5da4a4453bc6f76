import sharp from 'sharp';
import { beforeEach, expect, test } from 'vitest';
import type { ThemeColors } from '#core/ports.ts';
import { loadAddress } from '#core/api/imageAddresses.ts';
import { contrast, parseHex, type Rgb } from '#ui/theme/color.ts';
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
/**
 * Of a picture's size: the side of the smallest character in a month. A text may stand anywhere on a picture, so each such square
 * counts; what is smaller may be as bright or as dark as it likes.
 */
const CHARACTER = 0.012;
/** Of the height: there the chosen day has the theme's main colour. */
const TOP_BAR = 0.1;

/** The squares as the app shows them, from the top down: the theme's ground veils what `imgOpacity` leaves away. */
async function readGrounds(picture: Uint8Array, opacity: number, bg: string): Promise<Rgb[]> {
  const { width, height } = await sharp(picture).metadata();
  const columns = Math.round(Math.sqrt(width / height) / CHARACTER);
  const { data } = await sharp(picture)
    .resize(columns)
    .removeAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  const under = parseHex(bg)!;
  const veiled = (place: number, channel: number, below: number) =>
    data[3 * place + channel]! * opacity + below * (1 - opacity);
  return Array.from({ length: data.length / 3 }, (_, place) => ({
    r: veiled(place, 0, under.r),
    g: veiled(place, 1, under.g),
    b: veiled(place, 2, under.b),
  }));
}

const lowestContrast = (ink: string, grounds: readonly Rgb[]) =>
  Math.min(...grounds.map((ground) => contrast(parseHex(ink)!, ground)));

test.each(themeSets.flatMap(({ light, dark }) => [light, dark]))(
  'the pictures of $title load fast, and texts can be read everywhere on them',
  async ({ phoneImg, padImg, padLandImg, webImg, coverImg, ...theme }) => {
    const colors = theme.colors as ThemeColors;
    const addresses = new Set([phoneImg, padImg, padLandImg, webImg, coverImg].filter(Boolean) as string[]);
    for (const address of addresses) {
      const response = await server.handle(new Request(loadAddress(address)));
      expect(response.status, address).toBe(200);
      const picture = new Uint8Array(await response.arrayBuffer());
      expect(picture.length, address).toBeLessThanOrEqual(MOST_BYTES);

      const grounds = await readGrounds(picture, (theme.imgOpacity as number) / 100, colors.bg);
      const top = grounds.slice(0, grounds.length * TOP_BAR);
      expect.soft(lowestContrast(colors.title, grounds), address).toBeGreaterThanOrEqual(4);
      expect.soft(lowestContrast(colors.subTitle, grounds), address).toBeGreaterThanOrEqual(3);
      expect.soft(lowestContrast(colors.tips, grounds), address).toBeGreaterThanOrEqual(3);
      expect.soft(lowestContrast(colors.main, top), address).toBeGreaterThanOrEqual(3);
    }
  },
);
