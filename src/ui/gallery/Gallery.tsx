// Every control in each of its states, for developers. A new section is one more line below.
import { observer } from 'mobx-react-lite';
import { THEME_MAP } from '#ui/theme/palettes.ts';
import { BackdropsSection } from './BackdropsSection.tsx';
import { CalendarSection } from './CalendarSection.tsx';
import { CellsSection } from './CellsSection.tsx';
import css from './Gallery.module.css';
import { galleryTheme } from './galleryTheme.ts';
import { IconsSection } from './IconsSection.tsx';
import { LayoutSection } from './LayoutSection.tsx';
import { MediaSection } from './MediaSection.tsx';
import { MenusSection } from './MenusSection.tsx';
import { OverlaysSection } from './OverlaysSection.tsx';
import { PickersSection } from './PickersSection.tsx';
import { TabsSection } from './TabsSection.tsx';
import { UploadsSection } from './UploadsSection.tsx';

const SECTIONS = {
  Cells: CellsSection,
  Calendar: CalendarSection,
  Pickers: PickersSection,
  Tabs: TabsSection,
  Menus: MenusSection,
  Layout: LayoutSection,
  Media: MediaSection,
  Uploads: UploadsSection,
  Overlays: OverlaysSection,
  Backdrops: BackdropsSection,
  Icons: IconsSection,
};

export const Gallery = () => (
  <div className={css.page}>
    <ThemeBar />
    {Object.entries(SECTIONS).map(([name, Section]) => (
      <section key={name}>
        <h2 className={css.heading}>{name}</h2>
        <Section />
      </section>
    ))}
  </div>
);

const ThemeBar = observer(function ThemeBar() {
  return (
    <header className={css.bar}>
      <button type="button" aria-pressed={galleryTheme.isDark} onClick={() => galleryTheme.toggleDark()}>
        深色
      </button>
      {[...THEME_MAP.values()].map(({ main }) => (
        <button
          key={main}
          type="button"
          className={css.palette}
          aria-label={main}
          aria-pressed={main === galleryTheme.main}
          style={{ color: main }}
          onClick={() => galleryTheme.setMain(main)}
        />
      ))}
    </header>
  );
});
