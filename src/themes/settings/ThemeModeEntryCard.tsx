// When the app is light and when dark: the mode, and for "schedule" the two times at which it switches.
import { useRef, useState } from 'react';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { showToastInfo } from '#ui/overlays/showToast.ts';
import { TimeModal } from '#ui/pickers/TimeModal.tsx';
import type { ThemeMode } from '#ui/theme/ThemeMode.ts';
import {
  DEFAULT_THEME_DARK_AT,
  DEFAULT_THEME_LIGHT_AT,
  formatSolarTodayDesc,
  hmToDate,
  minutesToHm,
  normalizeHm,
} from '#ui/theme/themeSchedule.ts';
import css from './ThemeModeEntryCard.module.css';
import { THEME_MODE_LABEL } from './themeModes.ts';
import { ThemeModeSheet } from './ThemeModeSheet.tsx';

interface ThemeModeEntryCardProps {
  value: ThemeMode;
  /** As they are stored. */
  lightAt: string | null | undefined;
  /**
   * May be missing or malformed; the card makes both times sound before it shows them or hands
   * them on.
   */
  darkAt: string | null | undefined;
  /**
   * The card does not change its own label: it shows the new mode when `value` comes back changed,
   * which does not happen if the owner refuses the mode.
   */
  onChange: (mode: ThemeMode) => void;
  /** Called with both times, "HH:MM", when one of them was changed. They differ. */
  onChangeScheduleTimes: (lightAt: string, darkAt: string) => void;
}

export function ThemeModeEntryCard({ value, onChange, ...props }: ThemeModeEntryCardProps) {
  const sheet = useRef<SheetHandle>(null);
  // A time that makes no sense falls back to the default, so "7:5" is shown as "07:00".
  // `modeChanges` applies the same rule on saving, which keeps the shown and the stored times
  // alike. Change both together.
  const lightAt = normalizeHm(props.lightAt, DEFAULT_THEME_LIGHT_AT);
  const darkAt = normalizeHm(props.darkAt, DEFAULT_THEME_DARK_AT);
  return (
    <>
      <GenericSettingCell
        title="主题模式"
        detail={THEME_MODE_LABEL[value]}
        style={{ borderRadius: 16 }}
        onPress={() => void sheet.current?.present()}
      />
      {value === 'solar' && <p className={css.hint}>{formatSolarTodayDesc()}</p>}
      {value === 'schedule' && (
        <SwitchTimes lightAt={lightAt} darkAt={darkAt} onChange={props.onChangeScheduleTimes} />
      )}
      <ThemeModeSheet ref={sheet} value={value} lightAt={lightAt} darkAt={darkAt} onChange={onChange} />
    </>
  );
}

interface SwitchTimesProps {
  lightAt: string;
  darkAt: string;
  onChange: (lightAt: string, darkAt: string) => void;
}

/**
 * Both buttons share one TimeModal, and `side` tells which of the two times it edits.
 */
function SwitchTimes({ lightAt, darkAt, onChange }: SwitchTimesProps) {
  // Null means that the modal is closed. Its label and date then fall to the dark side, which
  // matters to nobody while it is hidden.
  const [side, setSide] = useState<'light' | 'dark' | null>(null);
  const select = (date: Date) => {
    // Closes the modal whatever the outcome. `side` still has its old value in the lines below,
    // since the new state is seen only by the next render.
    setSide(null);
    // Only hours and minutes count, the day of the date is dropped: 21:05 becomes 21 * 60 + 5 =
    // 1265 and then "21:05".
    const chosen = minutesToHm(date.getHours() * 60 + date.getMinutes());
    // The side that was not edited is sent along in its normalised form, so a malformed stored
    // time is mended by the same save.
    const times = side === 'light' ? ([chosen, darkAt] as const) : ([lightAt, chosen] as const);
    // Equal times would leave no span for one of the themes. The check compares strings, which
    // works because both sides are "HH:MM". Nothing is saved in this case.
    if (times[0] === times[1]) showToastInfo({ text1: '浅色和深色不能设成同一个时间' });
    else onChange(...times);
  };
  return (
    <div className={css.times}>
      <TimeButton title="浅色" time={lightAt} onPress={() => setSide('light')} />
      <TimeButton title="深色" time={darkAt} onPress={() => setSide('dark')} />
      <TimeModal
        isVisible={side !== null}
        label={side === 'light' ? '浅色开始' : '深色开始'}
        date={hmToDate(side === 'light' ? lightAt : darkAt)}
        onSelectTime={select}
        onBackdropPress={() => setSide(null)}
      />
    </div>
  );
}

/**
 * The spoken label holds the title and the time, as in "浅色开始 07:00", and takes the place of the
 * button's visible text.
 */
const TimeButton = ({ title, time, onPress }: { title: string; time: string; onPress: () => void }) => (
  <PressableOpacity className={`flush ${css.time}`} aria-label={`${title}开始 ${time}`} onPress={onPress}>
    {title}
    <span className={css.clock}>{time}</span>
    <IconFont name="icon_right" size={16} color="var(--gray)" />
  </PressableOpacity>
);
