// Writes the themes that the server gives to everybody: plain colours, and places by day and by night. Run it after a change of
// the palettes or of a picture: `node scripts/assets/makeThemes.ts`.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { MadeTheme, MadeThemes } from '../../server/themes/themes.ts';
import { generateDarkTheme, generateLightTheme } from '../../src/ui/theme/generateTheme.ts';
import {
  THEME_BLUE,
  THEME_MAIN,
  THEME_ORIGIN,
  THEME_PINK,
  THEME_PURPLE,
  THEME_YELLOW,
} from '../../src/ui/theme/palettes.ts';

const folder = join(import.meta.dirname, '../../server/themes');
const themesFile = join(folder, 'themes.json');
const pictures = readdirSync(join(folder, 'pictures'));

const COLORS = [
  { title: '莓红', main: THEME_MAIN.main },
  { title: '樱粉', main: THEME_PINK.main },
  { title: '海蓝', main: THEME_BLUE.main },
  { title: '薄荷', main: THEME_ORIGIN.main },
  { title: '明黄', main: THEME_YELLOW.main },
  { title: '藤紫', main: THEME_PURPLE.main },
];

/**
 * Each by day and by night: the main colour, which is deeper by day, since the name of the chosen day stands on the sky in it, and
 * how much of the picture shows, in per cent. The more, the harder text is to read on it.
 */
const PLACES = [
  {
    name: 'mountains',
    title: '远山',
    main: ['#4967C3', '#5471C9'],
    imgOpacity: [85, 95],
    tags: ['群山', '雾'],
  },
  { name: 'tide', title: '潮汐', main: ['#0D6165', '#1C9DA3'], imgOpacity: [85, 85], tags: ['海', '沙滩'] },
  { name: 'clouds', title: '云海', main: ['#8F48BF', '#A063C8'], imgOpacity: [85, 95], tags: ['云', '山峰'] },
  { name: 'bamboo', title: '竹影', main: ['#236D40', '#3D9B62'], imgOpacity: [90, 95], tags: ['竹林', '鸟'] },
  {
    name: 'dunes',
    title: '沙丘',
    main: ['#C1521B', '#DD7440'],
    imgOpacity: [85, 95],
    tags: ['沙漠', '驼队'],
  },
  {
    name: 'fields',
    title: '稻田',
    main: ['#917012', '#B9921F'],
    imgOpacity: [90, 95],
    tags: ['田野', '白鹭'],
  },
  { name: 'lake', title: '湖畔', main: ['#2276A4', '#2F8FC4'], imgOpacity: [80, 85], tags: ['湖', '小舟'] },
  { name: 'snow', title: '初雪', main: ['#D2404D', '#D6505C'], imgOpacity: [75, 95], tags: ['雪', '小屋'] },
];

/** Settings name the themes on every server, so an id never changes, and no other record has one like it. */
const toId = (kind: 'color' | 'place' | 'set', number: number): string =>
  `${{ color: 1, place: 2, set: 3 }[kind]}${String(number).padStart(4, '0')}`.padStart(24, '0');

const now = new Date().toISOString();
const earlier = new Map<string, MadeTheme>();
if (existsSync(themesFile)) {
  const { colors, sets } = JSON.parse(readFileSync(themesFile, 'utf8')) as MadeThemes;
  for (const theme of [...colors, ...sets.flatMap(({ light, dark }) => [light, dark])]) {
    earlier.set(theme._id, theme);
  }
}

/** A theme that changes gets a new date: devices keep what they have until a later version comes. */
function stamped(theme: Omit<MadeTheme, 'createdAt' | 'updatedAt'>): MadeTheme {
  const known = earlier.get(theme._id);
  if (!known) return { ...theme, createdAt: now, updatedAt: now };
  const { createdAt, updatedAt } = known;
  const same = { ...theme, createdAt, updatedAt };
  return JSON.stringify(same) === JSON.stringify(known) ? known : { ...same, updatedAt: now };
}

const toPalette = (main: string, isDark: boolean) =>
  isDark ? generateDarkTheme(main) : generateLightTheme(main);

const makeColorTheme = (at: number, isDark: boolean): MadeTheme => {
  const { title, main } = COLORS[at]!;
  return stamped({
    _id: toId('color', 2 * at + Number(isDark)),
    type: 'pure',
    title,
    colors: toPalette(main, isDark),
    cardOpacity: 100,
    orderPriority: at,
    isDark,
  });
};

function pictureOf(name: string): string {
  const file = pictures.find((picture) => picture.startsWith(`${name}.`));
  if (!file) throw new Error(`There is no picture "${name}".`);
  return file;
}

/** On a picture, texts need more contrast than on a plain ground: one may stand on the moon, or on a boat by day. */
const INKS_BY_DAY = { subTitle: '#525252', tips: '#7A4300' };
const INKS_BY_NIGHT = { title: '#DDDDDD', subTitle: '#BABABA', tips: '#F5AE50' };

const toPlacePalette = (main: string, isDark: boolean) => ({
  ...toPalette(main, isDark),
  ...(isDark ? INKS_BY_NIGHT : INKS_BY_DAY),
});

const makePlaceTheme = (at: number, isDark: boolean): MadeTheme => {
  const { name, title, main, imgOpacity, tags } = PLACES[at]!;
  const side = Number(isDark);
  const time = isDark ? 'night' : 'day';
  const [phone, tablet, wide] = ['phone', 'tablet', 'wide'].map((format) =>
    pictureOf(`${name}-${time}-${format}`),
  );
  return stamped({
    _id: toId('place', 2 * at + Number(isDark)),
    type: 'official',
    title: `${title}·${isDark ? '夜' : '昼'}`,
    colors: toPlacePalette(main[side]!, isDark),
    phoneImg: phone!,
    padImg: tablet!,
    padLandImg: wide!,
    webImg: wide!,
    coverImg: phone!,
    imgOpacity: imgOpacity[side]!,
    // The moon would show through the texts of a thinner card.
    cardOpacity: isDark ? 90 : 80,
    orderPriority: at,
    isDark,
    category: '风景',
    tags,
  });
};

const records: MadeThemes = {
  colors: [false, true].flatMap((isDark) => COLORS.map((_, at) => makeColorTheme(at, isDark))),
  sets: PLACES.map(({ title }, at) => ({
    _id: toId('set', at),
    name: title,
    light: makePlaceTheme(at, false),
    dark: makePlaceTheme(at, true),
  })),
};
writeFileSync(themesFile, `${JSON.stringify(records, null, 2)}\n`);
