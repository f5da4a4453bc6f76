// How a task repeats: one of the presets, or a rule of the user's own.
import { useState } from 'react';
import { REPEAT_DATAS, type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { CustomRepeatModal } from './CustomRepeatModal.tsx';

interface RepeatSheetModalProps {
  /** What the choice starts with. */
  repeatInfo: RepeatInfo;
  /** The first day. */
  date: Date;
  /**
   * A preset is handed over on its press and carries `repeat` alone, without the interval or days
   * of an earlier rule. A custom rule comes only with the confirm button.
   */
  onPressRepeat: (rule: RepeatInfo) => void;
}

export function RepeatSheetModal({ repeatInfo, date, onPressRepeat }: RepeatSheetModalProps) {
  // Opens on the side that the current rule belongs to; after that only the header button
  // switches. Switching away unmounts the custom form, so wheels and days that weren't confirmed
  // start from `repeatInfo` again the next time.
  const [isCustom, setIsCustom] = useState(repeatInfo.repeat === RepeatType.Custom);
  return (
    <>
      <HeaderModal
        title={isCustom ? '自定义' : '重复'}
        right={isCustom ? '默认重复' : '自定义'}
        rightIcon="icon_switch"
        onPressRight={() => setIsCustom(!isCustom)}
      />
      {isCustom ? (
        <CustomRepeatModal repeatInfo={repeatInfo} date={date} onSureRepeat={onPressRepeat} />
      ) : (
        REPEAT_DATAS.map((repeat) => (
          <SelectCell
            key={repeat}
            title={repeatStrFromRepeatInfo({ repeat })}
            isSelected={repeat === repeatInfo.repeat}
            onPress={() => onPressRepeat({ repeat })}
          />
        ))
      )}
    </>
  );
}
