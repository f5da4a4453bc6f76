// Choosing a colour freely: a panel for two channels of it, sliders for one. They follow their colour without rendering.
import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { type PanPoint, usePan } from '#platform/screen/gestures/usePan.ts';
import { type ColorValue, type Hsva, textOf } from './ColorValue.ts';
import css from './ZColorPicker.module.css';

interface ZColorPickerProps {
  colorValue: ColorValue;
  style?: CSSProperties;
}

export const ZColorPicker = ({ colorValue, style }: ZColorPickerProps) => (
  <div className={css.picker} style={style}>
    <ColorPanel colorValue={colorValue} x="h" y="s" />
    <ColorSlider colorValue={colorValue} channel="v" />
    <ColorSlider colorValue={colorValue} channel="a" />
  </div>
);

interface ColorPanelProps extends ZColorPickerProps {
  /** From left to right. */
  x: 'h' | 's';
  /** From the lower edge up: saturation over the hues, or brightness over the saturations of one hue. */
  y: 's' | 'v';
}

export const ColorPanel = ({ x, y, ...rest }: ColorPanelProps) => (
  <Ground {...rest} x={x} y={y} className={`${css.panel} ${x === 'h' ? css.hues : css.shades}`} />
);

interface ColorSliderProps extends ZColorPickerProps {
  channel: 'h' | 'v' | 'a';
}

export const ColorSlider = ({ channel, ...rest }: ColorSliderProps) => (
  <Ground {...rest} x={channel} className={css.slider} />
);

type Channel = keyof Hsva;

const MOST: Readonly<Hsva> = { h: 360, s: 100, v: 100, a: 1 };
const NAMES: Readonly<Record<Channel, string>> = { h: '色相', s: '饱和度', v: '亮度', a: '不透明度' };

const inWords = (channel: Channel, { [channel]: value }: Hsva) =>
  channel === 'h' ? `${Math.round(value)}度` : `${Math.round((value / MOST[channel]) * 100)}%`;

interface GroundProps extends ZColorPickerProps {
  x: Channel;
  y?: Channel;
  className: string | undefined;
}

/** A field under the finger, with a thumb at its colour. For keys and screen readers each channel has a range of its own. */
function Ground({ colorValue, x, y, className, style }: GroundProps) {
  const ground = useRef<HTMLDivElement>(null);
  const way = useRef<HTMLDivElement>(null);
  const thumb = useRef<HTMLDivElement>(null);
  const inputs = useRef<Partial<Record<Channel, HTMLInputElement | null>>>({});

  useLayoutEffect(() => {
    const draw = () => {
      const { channels } = colorValue;
      const right = channels[x] / MOST[x];
      const down = y ? 1 - channels[y] / MOST[y] : 0.5;
      way.current!.style.transform = `translate(${right * 100}%, ${down * 100}%)`;
      // The hue of a grey is seen here alone.
      const isHue = x === 'h' && !y;
      thumb.current!.style.background = textOf({ ...channels, a: 1, ...(isHue && { s: 100, v: 100 }) });
      const full = textOf({ ...channels, a: 1, [x]: MOST[x], ...(y && { [y]: MOST[y] }) });
      // A ground of all hues is always the same.
      if (x !== 'h') ground.current!.style.setProperty('--full', full);
      for (const [channel, input] of Object.entries(inputs.current) as [Channel, HTMLInputElement][]) {
        input.value = String(channels[channel]);
        input.ariaValueText = inWords(channel, channels);
      }
    };
    draw();
    return colorValue.subscribe(draw);
  }, [colorValue, x, y]);

  const follow = (finger: PanPoint) => {
    const { left, top, width, height } = ground.current!.getBoundingClientRect();
    const inset = way.current!.offsetLeft;
    const right = limit((finger.x - left - inset) / (width - 2 * inset));
    const up = limit(1 - (finger.y - top) / height);
    colorValue.set({ [x]: right * MOST[x], ...(y && { [y]: up * MOST[y] }) });
  };
  // From the first touch on: nothing around it may take the finger, and a press chooses as well.
  usePan(ground, { hold: 0, onStart: follow, onMove: follow });

  return (
    <div ref={ground} className={`${css.ground} ${className}`} style={style} data-channel={x}>
      <div ref={way} className={css.way}>
        <div ref={thumb} className={css.thumb} />
      </div>
      {[x, y].map(
        (channel) =>
          channel && (
            <input
              key={channel}
              ref={(input) => {
                inputs.current[channel] = input;
              }}
              type="range"
              className={css.range}
              aria-label={NAMES[channel]}
              max={MOST[channel]}
              step={MOST[channel] / 100}
              onChange={(event) => colorValue.set({ [channel]: event.target.valueAsNumber })}
            />
          ),
      )}
    </div>
  );
}

const limit = (part: number) => Math.min(1, Math.max(0, part));
