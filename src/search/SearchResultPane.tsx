// The kinds of records with the number of hits in each, and the hits of one of them.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { AnniversarySearchList, DiarySearchList, NoteSearchList } from './journalResults.tsx';
import css from './SearchResultPane.module.css';
import { CategorySearchList } from './CategorySearchList.tsx';
import { TaskSearchList } from './TaskSearchList.tsx';
import {
  countMatches,
  formatSearchCount,
  SEARCH_TABS,
  type SearchMatches,
  type SearchTabType,
  useSearchMatches,
} from './useSearchMatches.ts';

export interface SearchListProps {
  matches: SearchMatches;
  keywords: string;
}

const LISTS = {
  task: TaskSearchList,
  category: CategorySearchList,
  note: NoteSearchList,
  diary: DiarySearchList,
  anniversary: AnniversarySearchList,
};

const TABS = Object.keys(SEARCH_TABS) as SearchTabType[];

export const SearchResultPane = observer(function SearchResultPane({ keywords }: { keywords: string }) {
  const matches = useSearchMatches(keywords);
  const counts = countMatches(matches);
  // Each new search begins with the first kind that has hits. What a sync brings later leaves the choice alone.
  const [choice, setChoice] = useState<{ keywords: string; tab: SearchTabType } | null>(null);
  const tab = choice?.keywords === keywords ? choice.tab : (TABS.find((each) => counts[each] > 0) ?? 'task');
  if (choice?.keywords !== keywords) setChoice({ keywords, tab });

  const List = LISTS[tab];
  return (
    <>
      <nav className={css.kinds} role="tablist">
        {TABS.map((each) => (
          <button
            key={each}
            type="button"
            role="tab"
            aria-selected={each === tab}
            aria-label={`${SEARCH_TABS[each]}，${counts[each]}条`}
            data-empty={counts[each] === 0}
            onClick={() => setChoice({ keywords, tab: each })}
          >
            {SEARCH_TABS[each]}
            <b>{formatSearchCount(counts[each])}</b>
          </button>
        ))}
      </nav>
      <ReadableWidth style={{ flex: 1, minHeight: 0, position: 'relative' }}>
        {/* Each search begins at the top */}
        <List key={`${tab} ${keywords}`} matches={matches} keywords={keywords} />
      </ReadableWidth>
    </>
  );
});
