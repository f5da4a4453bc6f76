// The first day of the week that the user chose, for screens to follow.
import { makeAutoObservable } from 'mobx';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { applyLocale, MONDAY, type WeekStartDay } from './week.ts';

export const WEEK_START_OPTIONS: readonly { value: WeekStartDay; label: string }[] = [
  { value: 1, label: '周一' },
  { value: 0, label: '周日' },
  { value: 6, label: '周六' },
];

interface WeekPreference {
  weekStartDay?: number | null;
}

class WeekStartStore {
  weekStartDay: WeekStartDay = MONDAY;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get weekStartLabel(): string {
    return WEEK_START_OPTIONS.find(({ value }) => value === this.weekStartDay)?.label ?? '周一';
  }

  initialize(preference?: WeekPreference | null): void {
    this.apply(validDay(preference));
  }

  /** A new value may come from another device. */
  onPreferenceUpdated(preference?: WeekPreference | null): void {
    if (!preference) return;
    const day = validDay(preference);
    if (day !== this.weekStartDay) this.apply(day);
  }

  /** Saved first: a choice that could not be kept must not show as chosen. */
  setWeekStartDay(day: WeekStartDay): void {
    if (savePreference({ weekStartDay: day })) this.apply(day);
  }

  private apply(day: WeekStartDay): void {
    this.weekStartDay = day;
    applyLocale(day);
  }
}

function validDay(preference?: WeekPreference | null): WeekStartDay {
  const option = WEEK_START_OPTIONS.find(({ value }) => value === preference?.weekStartDay);
  return option?.value ?? MONDAY;
}

export const weekStartStore = new WeekStartStore();
