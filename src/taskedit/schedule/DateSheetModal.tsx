// The date sheet, in which every schedule is chosen. The shell mounts it once; `dateStore` opens it.
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { DateSheetStart } from '#shell/services/outsideStores.ts';
import { useStores } from '#shell/services/useStores.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import type { TrueSheetHandle } from '#ui/overlays/sheetHandle.ts';
import css from './DateSheetModal.module.css';
import { ScheduleDraft } from './ScheduleDraft.ts';
import { askForEnd, ScheduleRow } from './ScheduleRow.tsx';

export const DateSheetModal = observer(function DateSheetModal() {
  const { dateStore } = useStores();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const sheet = useRef<TrueSheetHandle>(null);
  const [draft] = useState(() => new ScheduleDraft());
  const [months] = useState(() => new CalendarMotion(new Date()));

  useEffect(() => {
    const show = async (start: DateSheetStart) => {
      await sheet.current!.present(() => {
        draft.begin(start);
        months.show(start.time);
      });
      if (dateStore.config.autoShowDeadLine) askForEnd(draft, dateStore);
    };
    dateStore.setDateModalRef({
      show: (start) => void show(start),
      hide: () => void sheet.current!.dismiss(),
    });
    return () => dateStore.setDateModalRef(null);
  }, [dateStore, draft, months]);

  const closeAfter = (answer: () => void) => () => {
    answer();
    void sheet.current!.dismiss();
  };
  return (
    <CommonTrueSheet
      mRef={sheet}
      label="日期"
      contentContainerStyle={{ paddingBottom: insetBottom + MARGIN_16 }}
      onDismiss={() => {
        dateStore.config.autoShowDeadLine = false;
      }}
    >
      {dateStore.dataSource.map((row) => (
        <ScheduleRow key={row} row={row} draft={draft} months={months} />
      ))}
      <ZButton
        title="确定"
        style={{ marginTop: 12 }}
        onPress={closeAfter(() => dateStore.onPressSure(draft.chosen))}
      />
      <PressableOpacity className={css.clear} onPress={closeAfter(() => dateStore.onPressCleanTime?.())}>
        清除日期
      </PressableOpacity>
    </CommonTrueSheet>
  );
});
