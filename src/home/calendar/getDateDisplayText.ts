// What stands under a day's number in a calendar: a festival, a solar term, or the day in the lunar calendar.
import { Solar } from 'lunar-typescript';

interface DisplayText {
  readonly text: string;
  /** A solar term is none. */
  readonly isFestival: boolean;
}

/** Of the many solar festivals that the lunar calendar knows, the ones to show. */
const SOLAR_FESTIVALS = new Set([
  '元旦节',
  '劳动节',
  '国庆节',
  '清明节',
  '端午节',
  '中秋节',
  '妇女节',
  '植树节',
  '青年节',
  '护士节',
  '儿童节',
  '建党节',
  '建军节',
  '教师节',
  '情人节',
  '愚人节',
  '母亲节',
  '父亲节',
  '万圣节前夜',
  '万圣节',
  '感恩节',
  '平安夜',
  '圣诞节',
]);
const SHORT_NAMES = new Map([['万圣节前夜', '万圣夜']]);

/** Several years of days. */
const MOST_KNOWN = 2000;
const known = new Map<string, DisplayText>();

/** `day` is "YYYY-MM-DD". Calendars ask for the same days again and again, so the answers are kept. */
export function getDateDisplayText(day: string): DisplayText {
  const answer = known.get(day) ?? describe(day);
  if (known.size >= MOST_KNOWN) known.clear();
  known.set(day, answer);
  return answer;
}

function describe(day: string): DisplayText {
  const [year, month, date] = day.split('-').map(Number);
  const solar = Solar.fromYmd(year!, month!, date!);
  const lunar = solar.getLunar();
  const solarFestivals = solar.getFestivals().filter((name) => SOLAR_FESTIVALS.has(name));
  const [festival] = [...lunar.getFestivals(), ...solarFestivals];
  if (festival) return { text: SHORT_NAMES.get(festival) ?? festival, isFestival: true };
  const lunarDay = lunar.getDay() === 1 ? `${lunar.getMonthInChinese()}月` : lunar.getDayInChinese();
  return { text: lunar.getJieQi() || lunarDay, isFestival: false };
}
