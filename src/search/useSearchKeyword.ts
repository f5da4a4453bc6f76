// What stands in a search field, and what was searched for last.
import { useRef, useState } from 'react';

export function useSearchKeyword(initial = '') {
  const [searchKeyword, setSearchKeyword] = useState(() => initial.trim());
  const [currentKeyword, setCurrentKeyword] = useState(searchKeyword);
  /** Both as they are by now, for what comes a frame later. */
  const latest = useRef({ draft: searchKeyword, committed: searchKeyword });

  const set = (draft: string, committed: string) => {
    latest.current = { draft, committed };
    setSearchKeyword(draft);
    setCurrentKeyword(committed);
  };
  const commitKeyword = (text: string) => {
    const keyword = text.trim();
    if (keyword !== '' && keyword !== latest.current.committed) set(keyword, keyword);
  };
  return {
    /** As typed. */
    searchKeyword,
    /** Empty: there is no search. */
    currentKeyword,
    commitKeyword,
    /** Typing alone searches for nothing, but an emptied field has no results. */
    updateDraftKeyword: (text: string) => set(text, text.trim() === '' ? '' : latest.current.committed),
    resetKeyword: () => set('', ''),
    /**
     * When the field is left. The frame in between lets the press that took the focus find what it was meant for, before new results
     * come in, and a field that is being cleared stay empty.
     */
    commitOnEndEditing: () => requestAnimationFrame(() => commitKeyword(latest.current.draft)),
  };
}
