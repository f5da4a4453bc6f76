// The row of a list or sub-list wherever one stands: pulled to the left, it can be renamed or deleted.
import type { ReactNode } from 'react';
import { useStores } from '#services/useStores.ts';
import { type SwipeAction, SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { toModifyCategoryList } from './listFlows.ts';
import { askAboutList } from './askAboutList.ts';
import css from './ListSwipeRow.module.css';

interface ListSwipeRowProps {
  list: { readonly _id: string; readonly title: string };
  /** The user is sure. */
  onDelete: () => void;
  isShut: boolean;
  children: ReactNode;
}

const ACTIONS: readonly SwipeAction[] = [
  { title: '编辑', color: '#ffab00' },
  { title: '删除', color: '#dd2c00' },
];

export function ListSwipeRow({ list, onDelete, isShut, children }: ListSwipeRowProps) {
  const { dialogStore } = useStores();
  return (
    <SwipeActionRow
      data={ACTIONS}
      isShut={isShut}
      onSwipe={({ title }) => {
        if (title === '编辑') toModifyCategoryList(list);
        else askAboutList(dialogStore, '删除清单', list, onDelete);
      }}
    >
      {children}
    </SwipeActionRow>
  );
}

/** The same as a card of its own. */
export const ListCard = ({
  onPress,
  ...row
}: Omit<ListSwipeRowProps, 'children'> & { onPress: () => void }) => (
  <div className={css.card}>
    <ListSwipeRow {...row}>
      <PressableOpacity className={`flush ${css.title}`} onPress={onPress}>
        {row.list.title}
      </PressableOpacity>
    </ListSwipeRow>
  </div>
);
