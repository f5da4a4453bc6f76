// Wheels and colours to choose from, for the gallery.
import { useState } from 'react';
import { getYMDHM } from '#core/dates/dateText.ts';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { ColorValue } from '#ui/pickers/ColorValue.ts';
import { ColorPanel, ColorSlider, ZColorPicker } from '#ui/pickers/ZColorPicker.tsx';
import { TimeModal } from '#ui/pickers/TimeModal.tsx';
import { WheelList, Wheels } from '#ui/pickers/WheelList.tsx';
import { WheelMotion } from '#ui/pickers/WheelMotion.ts';
import css from './PickersSection.module.css';
import { Specimen, Specimens } from './Specimen.tsx';

export function PickersSection() {
  const [color] = useState(() => new ColorValue('#2E7D6B'));
  return (
    <Specimens>
      <Specimen name="WheelList">
        <DaysWheel />
      </Specimen>
      <Specimen name="TimeModal">
        <TimeOpener mode="time" />
        <TimeOpener mode="date" />
      </Specimen>
      <Specimen name="ZColorPicker">
        <ZColorPicker colorValue={color} style={{ margin: '0 16px' }} />
        <ColorText color={color} />
      </Specimen>
      <Specimen name="ColorPanel, ColorSlider">
        <div className={css.colors}>
          <ColorPanel colorValue={color} x="s" y="v" />
          <ColorSlider colorValue={color} channel="h" />
        </div>
      </Specimen>
    </Specimens>
  );
}

const ColorText = ({ color }: { color: ColorValue }) => (
  <button type="button" className={css.text} onClick={() => color.moveTo('#808080')}>
    {useWatched(color)}
  </button>
);

const DAYS = Array.from({ length: 364 }, (_, index) => index + 1);

const FIRST_DAY = new Date(2026, 2, 10);

function DaysWheel() {
  const [motion] = useState(() => new WheelMotion());
  const [reports, setReports] = useState<readonly number[]>([]);
  return (
    <>
      <Wheels>
        <WheelList
          label="天数"
          datas={DAYS}
          renderItem={({ item }) => item}
          motion={motion}
          onChangeIndex={(index) => setReports((earlier) => [...earlier, DAYS[index]!])}
        />
      </Wheels>
      <output className={css.text}>{reports.join(' ')}</output>
    </>
  );
}

function TimeOpener({ mode }: { mode: 'time' | 'date' }) {
  const [isOpen, setIsOpen] = useState(false);
  const [date, setDate] = useState(() => new Date(2026, 2, 14, 10, 30, 42));
  return (
    <>
      <button type="button" className={css.text} onClick={() => setIsOpen(true)}>
        {getYMDHM(date)}
      </button>
      <TimeModal
        isVisible={isOpen}
        mode={mode}
        date={date}
        minimumDate={FIRST_DAY}
        onBackdropPress={() => setIsOpen(false)}
        onSelectTime={(picked) => {
          setDate(picked);
          setIsOpen(false);
        }}
      />
    </>
  );
}
