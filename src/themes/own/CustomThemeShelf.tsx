// The first of the user's own themes, on the page of all themes.
import { rootNavigation } from '#services/RootRoutes.ts';
import { CatalogSectionHeader } from '#themes/CatalogSectionHeader.tsx';
import css from './CustomThemeShelf.module.css';
import { useOwnThemes } from './ownThemes.ts';
import { AddTile, ThemeTile, useTileGrid } from './themeTiles.tsx';

export function CustomThemeShelf() {
  const { columns } = useTileGrid();
  // One row at most. With 3 columns, 5 themes show their first three and no tile for adding; 2
  // themes leave a place, which that tile takes. Without themes it stands alone.
  const themes = useOwnThemes().slice(0, columns);
  return (
    <section>
      <CatalogSectionHeader
        title="自定义"
        note="自己配色、换壁纸"
        onPressMore={() => rootNavigation.navigate('CustomThemeListPage')}
      />
      <div className={css.tiles}>
        {themes.map((theme) => (
          <ThemeTile key={theme._id} theme={theme} />
        ))}
        {themes.length < columns && <AddTile label="添加" />}
      </div>
    </section>
  );
}
