// Lists that were found, each with those of its sub-lists that were.
import { activeObjects } from '#core/records/recordLayer.ts';
import { SUB_LIST, TaskCategory } from '#core/schema/TaskCategory.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useDrawerContext } from '#services/home/DrawerStore.ts';
import { openListAtHome } from '#services/home/openListAtHome.ts';
import { HighlightedText } from '#tasklist/text/HighlightedText.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './resultParts.module.css';
import { ResultList } from './resultParts.tsx';
import type { SearchListProps } from './SearchResultPane.tsx';

/**
 * Turns a flat list of hits into one card for each main list. CategorySearchList passes the found
 * lists to groupLists on each render, and ResultList draws every group as a card. A press opens
 * the main list, even when only a sub-list was hit. A main list that is there just for the sake of
 * its sub-lists has isMatched false, so its title gets no words to highlight.
 */
interface ListGroup {
  readonly _id: string;
  readonly mainCategory: TaskCategory;
  /** Its own title has the keyword. */
  isMatched: boolean;
  readonly subCategories: TaskCategory[];
}

export function CategorySearchList({ matches: { lists }, keywords }: SearchListProps) {
  const database = useDatabase();
  const drawer = useDrawerContext();
  return (
    <ResultList items={groupLists(database, lists.items)} rowHeight={80}>
      {({ _id, mainCategory, isMatched, subCategories }) => (
        <PressableOpacity className={css.card} onPress={() => openListAtHome(drawer, _id)}>
          <span className={css.title}>
            <HighlightedText text={mainCategory.title} highlightWords={isMatched ? [keywords] : []} />
          </span>
          {subCategories.length > 0 && (
            <span className={css.subLists}>
              {subCategories.map((subList) => (
                <span key={subList._id}>
                  <HighlightedText text={subList.title} highlightWords={[keywords]} />
                </span>
              ))}
            </span>
          )}
        </PressableOpacity>
      )}
    </ResultList>
  );
}

/** A sub-list whose main list is not there does not show. */
function groupLists(database: Database, found: readonly TaskCategory[]): ListGroup[] {
  const present = activeObjects(database, TaskCategory);
  const groups = new Map<string, ListGroup>();
  const groupOf = (_id: string) => {
    // Queries only for a main list that has no group yet. One that is not among the active records
    // gets no group, so the answer is undefined.
    const mainCategory = groups.has(_id) ? undefined : present.filtered('_id == $0', _id).items[0];
    if (mainCategory) groups.set(_id, { _id, mainCategory, isMatched: false, subCategories: [] });
    return groups.get(_id);
  };
  // Sub-list S of A, then main list B, then A itself give two groups: A with S, created unmatched
  // and marked by the last hit, then B. Only a missing main list of a sub-list is tolerated; any
  // other hit must be among the active records.
  for (const list of found) {
    if (list.type === SUB_LIST && list.mainListId) groupOf(list.mainListId)?.subCategories.push(list);
    else groupOf(list._id)!.isMatched = true;
  }
  // A Map keeps insertion order, so cards follow the first hit of each group.
  return [...groups.values()];
}
