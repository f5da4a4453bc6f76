// A theme as a small live picture of the home screen, or of a tablet's.
import { memo, startTransition, useEffect, useState } from 'react';
import { afterMotion } from '#platform/screen/motion/Presence.tsx';
import type { EditedTheme } from '#themes/edited/EditedTheme.ts';
import { WithTheme } from '#themes/edited/WithTheme.tsx';
import { StaticPaneSizeProvider, usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import css from './HomePreview.module.css';
import { MiniHome } from './MiniHome.tsx';

/** The pane of a tablet on its side. */
const PAD_LAND_FRAME = { width: 560, height: 420 };
/** Height to width of what it shows. */
export const TABLET_SHAPE = PAD_LAND_FRAME.height / PAD_LAND_FRAME.width;

interface HomePreviewProps {
  mTheme: EditedTheme;
  /** Of the pane's size. */
  scale: number;
  borderColor?: string;
  /** With it, a tablet's screen of this width in place of a phone's. */
  padDisplayWidth?: number;
}

export const HomePreview = memo(function HomePreview({
  mTheme,
  scale,
  borderColor,
  padDisplayWidth,
}: HomePreviewProps) {
  const pane = usePaneSize();
  const isPad = padDisplayWidth !== undefined;
  const frame = isPad ? PAD_LAND_FRAME : pane;
  const frameScale = isPad ? padDisplayWidth / frame.width : scale;
  const [isReady, setIsReady] = useState(false);
  // A page full of previews would come in by jerks.
  useEffect(() => afterMotion(() => startTransition(() => setIsReady(true))), []);
  if (!isReady) {
    const size = { width: frame.width * frameScale, height: frame.height * frameScale };
    return <div className={css.waiting} style={{ ...size, borderColor, background: mTheme.colors.bg }} />;
  }
  return (
    <WithTheme key={mTheme._id} theme={mTheme}>
      <StaticPaneSizeProvider {...frame}>
        <MiniHome scale={frameScale} borderColor={borderColor} layout={isPad ? 'pad' : 'phone'} />
      </StaticPaneSizeProvider>
    </WithTheme>
  );
});
