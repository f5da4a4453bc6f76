// All themes of the user's own.
import { Virtualizer } from 'virtua';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import css from './CustomThemeListPage.module.css';
import { useOwnThemes } from './ownThemes.ts';
import { AddTile, ThemeTile, useTileGrid } from './themeTiles.tsx';

export const CustomThemeListPage = screenObserver(
  BaseStore,
  function CustomThemeListPage() {
    const themes = useOwnThemes();
    const { columns } = useTileGrid();
    const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
    // The tile for adding comes after the themes, so there is at least one tile, and a user
    // without themes gets a single row holding just that one.
    const tiles = [
      ...themes.map((theme) => <ThemeTile key={theme._id} theme={theme} />),
      <AddTile key="add" label="添加主题" />,
    ];
    // Cuts the tiles into rows, since Virtualizer is given whole rows and not single tiles. 7
    // tiles in 3 columns make ceil(7 / 3) = 3 rows of 3, 3 and 1, as slice stops at the end by
    // itself. columns has to be at least 1.
    const rows = Array.from({ length: Math.ceil(tiles.length / columns) }, (_, row) =>
      tiles.slice(row * columns, (row + 1) * columns),
    );
    return (
      <div className={`scroller ${css.page}`} style={{ paddingBottom: insetBottom + MARGIN_16 }}>
        {/* Each is a whole screen: only those in sight are there. */}
        <Virtualizer>
          {rows.map((row, index) => (
            // oxlint-disable-next-line react/no-array-index-key
            <div key={index} className={css.row}>
              {row}
            </div>
          ))}
        </Virtualizer>
      </div>
    );
  },
  { navProps: { title: '自定义主题' } },
);
