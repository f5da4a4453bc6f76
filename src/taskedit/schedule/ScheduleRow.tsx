// The rows of the date sheet, each with what it opens: a dialog, or a sheet over this one.
import { format } from 'date-fns/format';
import { observer } from 'mobx-react-lite';
import { type ReactNode, type Ref, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { getDeadline } from '#core/dates/dateText.ts';
import { combineDate } from '#core/dates/day.ts';
import { withWholeDayTimeDebug } from '#core/dates/getDateStr.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import { viewport } from '#platform/screen/window/viewport.ts';
import { DateModalType } from '#services/dialogs/taskSheetStores.ts';
import { makeReminderTitle } from '#tasks/reminders/reminderRules.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { MonthPicker } from '#ui/calendar/MonthPicker.tsx';
import { ModalCell } from '#ui/controls/ModalCell.tsx';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { TimeModal } from '#ui/pickers/TimeModal.tsx';
import { ReminderSheetModal } from './ReminderSheetModal.tsx';
import { RepeatSheetModal } from './RepeatSheetModal.tsx';
import type { ScheduleDraft } from './ScheduleDraft.ts';

interface RowProps {
  draft: ScheduleDraft;
}

interface ScheduleRowProps extends RowProps {
  row: DateModalType;
  /** All that the sheet shows. */
  rows: readonly DateModalType[];
}

/** The colour of a value that stands for nothing chosen. */
const UNSET = 'var(--sub-title)';

/**
 * Each row is an observer of its own and reads the draft itself, so a choice renders the rows that
 * depend on it. The draft is passed whole for that reason.
 */
export const ScheduleRow = observer(function ScheduleRow({ row, rows, draft }: ScheduleRowProps) {
  switch (row) {
    case DateModalType.date:
      // Without a repeat row the user couldn't see or change the repeat, so its days aren't marked
      // either.
      return <DayRow draft={draft} marksRepeat={rows.includes(DateModalType.repeat)} />;
    case DateModalType.time:
      return <ClockRow draft={draft} />;
    case DateModalType.reminder:
      return <ReminderRow draft={draft} />;
    case DateModalType.repeat:
      return <RepeatRow draft={draft} />;
  }
});

/**
 * `fallsOn` is a computed getter that returns a function. It builds a new one when `chosen` is
 * replaced, and reading it here is what renders the marks again.
 */
const DayRow = observer(function DayRow({ draft, marksRepeat }: RowProps & { marksRepeat: boolean }) {
  // Made once, so picking a day doesn't put the calendar back to where it started.
  const [months] = useState(() => new CalendarMotion(draft.chosen.time));
  return (
    <MonthPicker
      motion={months}
      date={draft.chosen.time}
      onPressDate={(day) => draft.pickDay(day)}
      isMarked={marksRepeat ? draft.fallsOn : undefined}
    />
  );
});

/**
 * Whether the dialog is open is kept in the draft. `pickClock` closes it along with the choice,
 * while a press on the backdrop closes it and changes nothing.
 */
const ClockRow = observer(function ClockRow({ draft }: RowProps) {
  // The time of a whole day that was picked here is the end of that day, which is no useful start
  // for a clock. The picker therefore starts from the day combined with the present moment.
  const { time, isWhole } = draft.chosen;
  const clock = isWhole ? '全天' : format(time, 'HH:mm');
  return (
    <>
      <ModalCell
        title="时间"
        icon="icon_time"
        detail={withWholeDayTimeDebug(clock, time, isWhole)}
        detailColor={isWhole ? UNSET : undefined}
        onPress={() => draft.openDialog('clock')}
        showDelete={!isWhole}
        onPressDelete={() => draft.clearClock()}
      />
      <TimeModal
        isVisible={draft.dialog === 'clock'}
        date={isWhole ? combineDate(time, new Date()) : time}
        onSelectTime={(picked) => draft.pickClock(picked)}
        onBackdropPress={() => draft.openDialog(null)}
      />
    </>
  );
});

const ReminderRow = observer(function ReminderRow({ draft }: RowProps) {
  const { isWhole, reminderConfig } = draft.chosen;
  const sheet = useSheetOver();
  // An empty config and a type of 0 both count as no reminder.
  const isSet = Boolean(reminderConfig.type);
  return (
    <>
      <ModalCell
        title="提醒"
        icon="icon_bell"
        detail={isSet ? makeReminderTitle(reminderConfig) : '不提醒'}
        detailColor={isSet ? undefined : UNSET}
        onPress={sheet.open}
        showDelete={isSet}
        onPressDelete={() => draft.pickReminder({})}
      />
      <SheetOver label="提醒" ref={sheet.handle}>
        <ReminderSheetModal
          key={sheet.opening}
          isWhole={isWhole}
          reminderConfig={reminderConfig}
          onPressReminder={(reminder, { keepOpen }) => {
            // The choice is in the draft at once, so it holds however the sheet is closed
            // afterwards. After a new clock time the sheet stays, and a later press on a day
            // replaces the choice.
            draft.pickReminder(reminder);
            if (!keepOpen) sheet.close();
          }}
        />
      </SheetOver>
    </>
  );
});

/**
 * The row for the end shows only while there is a repeat, but its dialog is always rendered, so
 * that `DateSheet` can open it by itself on a schedule without one.
 */
const RepeatRow = observer(function RepeatRow({ draft }: RowProps) {
  // `time` is also the earliest end that the dialog is given. `pickEnd` doesn't check the order;
  // the draft compares the two only when the day changes.
  const { time, repeatInfo, endDate } = draft.chosen;
  const sheet = useSheetOver();
  // Deleting the repeat hides the end but leaves it in the draft, so it is there again when
  // another repeat is picked.
  const repeats = repeatInfo.repeat !== RepeatType.None;
  return (
    <>
      <ModalCell
        title="重复"
        icon="icon_repeat"
        detail={repeatStrFromRepeatInfo(repeatInfo)}
        detailColor={repeats ? undefined : UNSET}
        onPress={sheet.open}
        showDelete={repeats}
        onPressDelete={() => draft.pickRepeat({ repeat: RepeatType.None })}
      />
      {repeats && (
        <ModalCell
          title="结束重复"
          icon="icon_repeat"
          detail={getDeadline(endDate)}
          detailColor={endDate ? undefined : UNSET}
          onPress={() => draft.openDialog('end')}
          showDelete={endDate !== null}
          onPressDelete={() => draft.pickEnd(null)}
        />
      )}
      <SheetOver label="重复" ref={sheet.handle}>
        <RepeatSheetModal
          key={sheet.opening}
          repeatInfo={repeatInfo}
          date={time}
          onPressRepeat={(picked) => {
            // Picking the same rule again leaves the draft as it is, yet the sheet closes all the
            // same.
            draft.pickRepeat(picked);
            sheet.close();
          }}
        />
      </SheetOver>
      <TimeModal
        isVisible={draft.dialog === 'end'}
        mode="date"
        label="结束重复"
        date={endDate ?? new Date()}
        minimumDate={time}
        onSelectTime={(day) => draft.pickEnd(day)}
        onBackdropPress={() => draft.openDialog(null)}
      />
    </>
  );
});

/** For a sheet over this one, whose content begins anew with each opening. */
function useSheetOver() {
  const handle = useRef<SheetHandle>(null);
  // Used as the `key` of the content. The content copies its start into state when it mounts, so
  // without a new key it would show the choices of the previous opening.
  const [opening, setOpening] = useState(0);
  return {
    handle,
    opening,
    // Needs the sheet to be mounted, as the handle is used without a check; the rows call it on a
    // press. The count goes up in the callback given to `present`, from 0 to 1 the first time, and
    // that mounts the content anew with what the draft holds then.
    open: () => {
      viewport.dismissKeyboard();
      void handle.current!.present(() => setOpening((count) => count + 1));
    },
    // The count stays as it is, so closing doesn't reset the content.
    close: () => void handle.current!.dismiss(),
  };
}

interface SheetOverProps {
  label: string;
  ref: Ref<SheetHandle>;
  children: ReactNode;
}

/**
 * Takes `ref` like any other prop and hands it on, so the handle in `useSheetOver` is that of the
 * `CommonTrueSheet` itself.
 */
const SheetOver = ({ label, ref, children }: SheetOverProps) => {
  // The inset is added to the margin, so the last cell stays clear of the bottom edge of the
  // screen.
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <CommonTrueSheet
      ref={ref}
      label={label}
      contentContainerStyle={{ paddingBottom: insetBottom + MARGIN_16 }}
    >
      {children}
    </CommonTrueSheet>
  );
};
