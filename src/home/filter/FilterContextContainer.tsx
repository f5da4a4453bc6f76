// Narrows the tasks of the view around which it stands to chosen tags and repeats. Each view has a choice of its own, which
// is gone when the view is built anew.
import { createContext, use, useMemo, useRef, useState, type ReactNode, type RefObject } from 'react';
import { FilterType, type TaskFilter } from '#core/records/taskFilters.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { ownTags } from '#taskedit/tags/ownTags.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './FilterContextContainer.module.css';
import { FilteredView } from './FilteredView.tsx';

interface Filter {
  /** For the queries of the view; the same list until the choice changes. */
  queryParams: readonly TaskFilter[];
  setShowFilter: (flag: boolean) => void;
  /** The choice opens under it. */
  button: RefObject<HTMLButtonElement | null>;
}

const FilterContext = createContext<Filter>({
  queryParams: [],
  setShowFilter: () => {},
  button: { current: null },
});

export const useQueryParams = (): readonly TaskFilter[] => use(FilterContext).queryParams;

export function FilterContextContainer({ children }: { children: ReactNode }) {
  const button = useRef<HTMLButtonElement>(null);
  const [showFilter, setShowFilter] = useState(false);
  const [tagIds, setTagIds] = useState<readonly string[]>([]);
  const [fRepeats, setFRepeats] = useState<readonly number[]>([]);
  const tags = useResults(ownTags()).items;

  // A tag that was deleted meanwhile could never be taken out of the choice.
  const chosen = tagIds.filter((id) => tags.some(({ _id }) => _id === id)).join();
  const queryParams = useMemo(() => {
    const params: TaskFilter[] = [];
    if (chosen) params.push({ type: FilterType.TAG, data: chosen.split(',') });
    if (fRepeats.length > 0) params.push({ type: FilterType.REPEAT, data: fRepeats });
    return params;
  }, [chosen, fRepeats]);

  return (
    <FilterContext value={useMemo(() => ({ queryParams, setShowFilter, button }), [queryParams])}>
      {children}
      <FilteredView
        button={button}
        isVisible={showFilter}
        onClose={() => setShowFilter(false)}
        tags={tags}
        fTags={chosen ? chosen.split(',') : []}
        setFTags={setTagIds}
        fRepeats={fRepeats}
        setFRepeats={setFRepeats}
      />
    </FilterContext>
  );
}

/** Opens the choice. A dot tells that something is chosen. */
export function FilterButton() {
  const { queryParams, setShowFilter, button } = use(FilterContext);
  return (
    <button
      ref={button}
      type="button"
      className="icon-button flush"
      aria-label="筛选"
      onClick={() => setShowFilter(true)}
    >
      <IconFont name="icon_filter" size={20} />
      {queryParams.length > 0 && <span className={css.dot} role="img" aria-label="已筛选" />}
    </button>
  );
}
