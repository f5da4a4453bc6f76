// A translucent layer behind the content of a floating panel.
import type { CSSProperties } from 'react';
import css from './backdrops.module.css';

interface ZBlurViewProps {
  overlayColor?: string;
  borderRadius?: number;
  style?: CSSProperties;
}

export const ZBlurView = ({ overlayColor = '#DDDDDD50', borderRadius, style }: ZBlurViewProps) => (
  <div className={css.fill} style={{ ...style, borderRadius, backgroundColor: overlayColor }} />
);
