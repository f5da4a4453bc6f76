// Wheels and colours to choose from, for the gallery.
import { useState } from 'react';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { ColorValue } from '#ui/pickers/ColorValue.ts';
import { ColorPanel, ColorSlider, ZColorPicker } from '#ui/pickers/ZColorPicker.tsx';
import css from './PickersSection.module.css';
import { Specimen, Specimens } from './Specimen.tsx';

export function PickersSection() {
  const [color] = useState(() => new ColorValue('#2E7D6B'));
  return (
    <Specimens>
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
