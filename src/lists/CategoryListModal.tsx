// The list picker: the inbox, and every list as a card that opens to its sub-lists. It writes nothing and stays open; who
// asked for it does the rest.
import { useState } from 'react';
import type { Plain } from '#core/records/plainData.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { ListPickerRequest } from '#services/dialogs/CategoryListStore.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { toAddCategoryList } from './listFlows.ts';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import css from './CategoryListModal.module.css';
import { useMainCategoryList, useSubTaskList } from './listQueries.ts';

/**
 * Header and cards both ask through this hook, so the number in the title matches the cards below.
 * The id narrows the query only with `onlyMainCategory`; otherwise it merely marks the selection.
 */
const useOfferedLists = ({ onlyMainCategory, mainCategoryId }: ListPickerRequest) =>
  useMainCategoryList(onlyMainCategory ? mainCategoryId : undefined);

/**
 * The hook runs before the early return because hooks must run in the same order on each render.
 * The count covers main lists only, neither the inbox nor sub-lists.
 */
export function CategoryListHeader(request: ListPickerRequest) {
  const { length } = useOfferedLists(request);
  if (request.onlyMainCategory) return <HeaderModal title="清单" />;
  return <HeaderModal title={`清单(共${length}个)`} right="新建清单" onPressRight={toAddCategoryList} />;
}

/**
 * A press is answered with `none` for the inbox or `category` with the record, which may be a main
 * list or a sub-list. No `mainCategoryId` means that the inbox is the current choice and gets the
 * tick.
 */
export function CategoryListModal(request: ListPickerRequest) {
  const lists = useOfferedLists(request);
  const { onlyMainCategory, mainCategoryId, subCategoryId, onPressItem } = request;
  return (
    <ul className={css.cards}>
      {!onlyMainCategory && (
        <li className={`${css.card} ${css.inbox}`}>
          <SelectCell
            title="收集箱"
            isSelected={!mainCategoryId}
            onPress={() => onPressItem?.({ type: 'none' })}
          />
        </li>
      )}
      {lists.map((list) => (
        <li key={list._id} className={css.card}>
          <CategoryListModalCell
            list={list}
            isSelected={list._id === mainCategoryId}
            subCategoryId={subCategoryId}
            onPick={(data) => onPressItem?.({ type: 'category', data })}
          />
        </li>
      ))}
    </ul>
  );
}

interface CategoryListModalCellProps {
  list: Plain<TaskCategory>;
  isSelected: boolean;
  subCategoryId: string | undefined;
  onPick: (list: Plain<TaskCategory>) => void;
}

/**
 * A list without sub-lists is picked by pressing its card. With sub-lists, the head only opens and
 * shuts the card, and the list itself is picked through "未分类" inside.
 */
function CategoryListModalCell({ list, isSelected, subCategoryId, onPick }: CategoryListModalCellProps) {
  const subLists = useSubTaskList(list._id);
  // So that the tick is in sight when the picker opens.
  const [isOpen, setIsOpen] = useState(isSelected);
  // This return has to stay below the hooks: sub-lists may come or go while the picker is open,
  // and the card then changes its form but keeps `isOpen`.
  if (subLists.length === 0)
    return <SelectCell title={list.title} isSelected={isSelected} onPress={() => onPick(list)} />;
  // In a selected list the tick goes to "未分类" when `subCategoryId` is empty, otherwise to the
  // sub-list with that id.
  return (
    <>
      <PressableOpacity
        className={`flush ${css.head}`}
        data-selected={isSelected}
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
      >
        <span className={css.title}>{list.title}</span>
        <IconFont name="icon_right" size={18} />
      </PressableOpacity>
      {isOpen && (
        <div className={css.subLists}>
          <SelectCell title="未分类" isSelected={isSelected && !subCategoryId} onPress={() => onPick(list)} />
          {subLists.map((subList) => (
            <SelectCell
              key={subList._id}
              title={subList.title}
              isSelected={subList._id === subCategoryId}
              onPress={() => onPick(subList)}
            />
          ))}
        </div>
      )}
    </>
  );
}
