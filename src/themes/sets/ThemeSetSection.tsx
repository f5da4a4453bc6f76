// The official pairs: the first of them as a shelf with a way to all, or all as a grid.
import { MARGIN_16 } from '#core/constants.ts';
import { CatalogSectionHeader } from '#themes/CatalogSectionHeader.tsx';
import type { ThemeSet } from '#themes/market/marketReplies.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { getGridColumns } from '#ui/controls/layoutWidths.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { ThemeSetCard } from './ThemeSetCard.tsx';
import css from './ThemeSetSection.module.css';
import { useIsWorn } from './useThemeSets.ts';

interface ThemeSetSectionProps {
  /** undefined while they are on their way. */
  items: readonly ThemeSet[] | undefined;
  /** On a phone. */
  columns: number;
  onPress: (set: ThemeSet) => void;
  /** With it, a shelf. */
  onPressMore?: () => void;
}

/** Layout pixels between two cards. */
const THEME_SET_GRID_GAP = 12;
/** Height to width. */
const CARD_SHAPE = 1.5;

export function ThemeSetSection({ items, columns, onPress, onPressMore }: ThemeSetSectionProps) {
  const isWorn = useIsWorn();
  const pane = usePaneSize();
  const count = getGridColumns(pane.width, columns);
  const width = Math.floor((pane.width - 2 * MARGIN_16 - THEME_SET_GRID_GAP * (count - 1)) / count);
  const size = { width, height: Math.floor(width * CARD_SHAPE) };
  return (
    <section>
      {onPressMore && (
        <CatalogSectionHeader
          title="官方套装"
          note="浅色深色已经配好，选中即可一起换上"
          onPressMore={onPressMore}
        />
      )}
      {items?.length === 0 ? (
        <EmptyView tips="暂无套装" height={190} />
      ) : (
        <div className={css.sets} style={{ columnGap: THEME_SET_GRID_GAP }}>
          {(onPressMore ? items?.slice(0, count) : items)?.map((set) => (
            <ThemeSetCard
              key={set._id}
              item={set}
              {...size}
              isSelected={isWorn(set)}
              onPress={() => onPress(set)}
            />
          ))}
          {!items && Array.from({ length: count }, (_, index) => <Waiting key={index} {...size} />)}
        </div>
      )}
    </section>
  );
}

const Waiting = (size: { width: number; height: number }) => <div className={css.waiting} style={size} />;
