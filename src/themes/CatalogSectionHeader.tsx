// Stands over a shelf of themes: what they are, and the way to all of them.
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './CatalogSectionHeader.module.css';

interface CatalogSectionHeaderProps {
  title: string;
  note: string;
  onPressMore: () => void;
}

export const CatalogSectionHeader = ({ title, note, onPressMore }: CatalogSectionHeaderProps) => (
  <>
    <div className={css.header}>
      <h2>{title}</h2>
      <button
        type="button"
        className={`small ${css.more}`}
        aria-label={`查看更多${title}`}
        onClick={onPressMore}
      >
        查看更多
        <IconFont name="icon_right" size={16} />
      </button>
    </div>
    <p className={css.note}>{note}</p>
  </>
);
