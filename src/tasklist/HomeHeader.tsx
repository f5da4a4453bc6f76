// The head of a section, with a way to more of it where there is more.
import type { CSSProperties, ReactNode } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './HomeHeader.module.css';

interface HomeHeaderProps {
  title: string;
  detail?: ReactNode;
  /** What the button at the right says; without it there is none. */
  more?: string;
  style?: CSSProperties;
  onPress?: () => void;
}

export const HomeHeader = ({ title, detail, more, style, onPress }: HomeHeaderProps) => (
  <h2 className={css.header} style={style}>
    <span>
      {title} {detail}
    </span>
    {more && (
      <button type="button" className={`small ${css.more}`} onClick={onPress}>
        {more}
        <IconFont name="icon_right" size={20} />
      </button>
    )}
  </h2>
);
