// The date sheet, in which every schedule is chosen. The shell mounts it once; `dateStore` opens it.
import { observer } from 'mobx-react-lite';
import { useContext, useEffect, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { type DateRequest, DateModalType } from '#services/dialogs/taskSheetStores.ts';
import { useStores } from '#services/useStores.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { CommonTrueSheet, TrueSheetFocusContext } from '#ui/overlays/CommonTrueSheet.tsx';
import css from './DateSheetModal.module.css';
import { ScheduleDraft } from './ScheduleDraft.ts';
import { ScheduleRow } from './ScheduleRow.tsx';

export const DateSheetModal = observer(function DateSheetModal() {
  const { dateStore } = useStores();
  // `showing` is the key of the content: a new value mounts it anew with a fresh draft, so choices
  // that were never confirmed don't come back.
  const { request, showing } = dateStore;
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <CommonTrueSheet
      ref={dateStore.attach}
      label="日期"
      contentContainerStyle={{ paddingBottom: insetBottom + MARGIN_16 }}
    >
      {request && <DateSheet key={showing} {...request} onClose={() => void dateStore.hide()} />}
    </CommonTrueSheet>
  );
});

const ALL_ROWS = [DateModalType.date, DateModalType.time, DateModalType.reminder, DateModalType.repeat];

interface DateSheetProps extends DateRequest {
  onClose: () => void;
}

function DateSheet({ start, rows = ALL_ROWS, autoShowDeadLine = false, ...props }: DateSheetProps) {
  // Made once per mount. `start` is copied into it and not followed afterwards.
  const [draft] = useState(() => new ScheduleDraft(start));
  // Reduced to a boolean, so the effect below runs when it flips and not on each change of the
  // number.
  const isAtRest = useContext(TrueSheetFocusContext) > 0;
  // The 'end' dialog belongs to the repeat row, so it appears only if `rows` has that row. Closing
  // it doesn't open it again, since `draft.dialog` is not among the dependencies.
  useEffect(() => {
    if (isAtRest && autoShowDeadLine) draft.openDialog('end');
  }, [isAtRest, autoShowDeadLine, draft]);

  // The choices leave the draft only here, as one object, before the sheet is told to close.
  const confirm = () => {
    props.onPressSure(draft.chosen);
    props.onClose();
  };
  // The draft is dropped and `onPressSure` is not called. A caller without `onPressCleanTime` just
  // sees the sheet close.
  const clear = () => {
    props.onPressCleanTime?.();
    props.onClose();
  };
  return (
    <>
      {rows.map((row) => (
        <ScheduleRow key={row} row={row} rows={rows} draft={draft} />
      ))}
      <ZButton title="确定" style={{ marginTop: 12 }} onPress={confirm} />
      <PressableOpacity className={css.clear} onPress={clear}>
        清除日期
      </PressableOpacity>
    </>
  );
}
