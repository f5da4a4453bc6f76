// What the lists of hits have in common.
import type { ReactNode } from 'react';
import { Virtualizer } from 'virtua';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import css from './resultParts.module.css';

interface ResultListProps<Item> {
  items: readonly Item[];
  /** Layout pixels of a usual row. With a smaller one the first search would draw rows that nobody sees. */
  rowHeight: number;
  /** Draws a row; only those in sight are asked for. */
  children: (item: Item) => ReactNode;
}

/** Rows are told apart by their records: one that goes must not leave its open swipe to the next. */
export function ResultList<Item extends { readonly _id: string }>({
  items,
  rowHeight,
  children,
}: ResultListProps<Item>) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  if (items.length === 0) return <NoResults />;
  return (
    <div className={`scroller ${css.list}`} style={{ paddingBottom: insetBottom + 12 }}>
      <Virtualizer data={items} itemSize={rowHeight} startMargin={12}>
        {(item) => (
          <div key={item._id} className={css.row}>
            {children(item)}
          </div>
        )}
      </Virtualizer>
    </div>
  );
}

export const NoResults = () => <p className={css.none}>暂无搜索结果</p>;
