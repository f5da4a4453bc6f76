// The user's own themes as tiles, side by side: small live pictures, and a last one that makes another theme.
import { MARGIN_16 } from '#core/constants.ts';
import { usePref } from '#core/screen/useQuery.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { HomePreview, TABLET_SHAPE } from '#themes/miniatures/HomePreview.tsx';
import { getGridColumns } from '#ui/controls/layoutWidths.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';
import { startNewTheme } from './ownThemes.ts';
import css from './themeTiles.module.css';

/** On a phone. */
const COLUMNS = 3;

/** How many tiles stand in a row, and how large their pictures are. */
export function useTileGrid() {
  const pane = usePaneSize();
  const { isExpanded } = useWindowClass();
  const columns = getGridColumns(pane.width, COLUMNS);
  // Margins stand between the tiles and at both edges, hence one more than there are columns. With
  // 3 columns, a pane of 390 and margins of 16 this is (390 − 64) / 3, cut to 108. Rounding up
  // could make the row wider than the pane.
  const width = Math.floor((pane.width - MARGIN_16 * (columns + 1)) / columns);
  // The miniature is the whole pane made smaller: 108 / 390 is about 0.28, so a pane 800 high
  // gives a picture about 222 high.
  const scale = width / pane.width;
  // An expanded window has no phone's shape to copy, so the height comes from the fixed tablet
  // shape.
  const height = isExpanded ? width * TABLET_SHAPE : pane.height * scale;
  return { columns, scale, width, height, padDisplayWidth: isExpanded ? width : undefined };
}

export function ThemeTile({ theme }: { theme: ThemeRecord }) {
  const { width, scale, padDisplayWidth } = useTileGrid();
  const preference = usePref();
  // A theme counts as worn in either place, as themeId or as darkThemeId. Until there is a
  // preference both entries are undefined and match no theme.
  const isWorn = [preference?.themeId, preference?.darkThemeId].includes(theme._id);
  return (
    <PressableOpacity
      className={css.tile}
      style={{ width }}
      onPress={() => rootNavigation.navigate('CustomThemePage', { themeId: theme._id })}
    >
      <HomePreview
        mTheme={theme}
        scale={scale}
        padDisplayWidth={padDisplayWidth}
        borderColor={`var(${isWorn ? '--main' : '--title'})`}
      />
      {isWorn && (
        <span className={css.worn}>
          <IconFont name="icon_select" size={16} label="使用中" />
        </span>
      )}
      <span className={css.title}>{theme.title}</span>
    </PressableOpacity>
  );
}

/**
 * Takes its height from the same grid as the pictures, because it has no miniature inside to give
 * it one.
 */
export function AddTile({ label }: { label: string }) {
  const { width, height } = useTileGrid();
  return (
    <PressableOpacity className={css.add} style={{ width, height }} onPress={() => startNewTheme()}>
      <IconFont name="icon_add" size={30} />
      {label}
    </PressableOpacity>
  );
}
