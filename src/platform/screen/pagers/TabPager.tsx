// Tabs side by side, turned by finger or by a bar of the caller's. A page is built when it first comes to rest in view,
// and kept from then on.
import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { PagerMotion } from './PagerMotion.ts';
import { PagerPage, PagerRow } from './PagerRow.tsx';
import { usePreparedPages } from './usePreparedPages.ts';

interface TabPagerProps {
  /** One for each page; a page whose key is new is built anew. */
  pageKeys: readonly string[];
  renderPage: (index: number) => ReactNode;
  /** The page in view. A new one is turned to. */
  index: number;
  /** A finger turned to another page, and the row rests. */
  onIndexChange: (index: number) => void;
  /** Also builds the neighbours of the page in view, which a finger can pull in. */
  buildsAhead?: boolean;
  /** No turning by finger. */
  isLocked?: boolean;
  /** The caller's own, for a mark that moves along with the pages. */
  motion?: PagerMotion;
}

export function TabPager({
  pageKeys,
  renderPage,
  index,
  onIndexChange,
  buildsAhead = false,
  isLocked,
  motion: given,
}: TabPagerProps) {
  const last = pageKeys.length - 1;
  const [own] = useState(() => new PagerMotion(index));
  const motion = given ?? own;
  const [built, setBuilt] = useState<ReadonlySet<string>>(new Set());
  const { pages, onTouch } = usePreparedPages(motion);
  const missing = [index, ...(buildsAhead ? pages : [])]
    .flatMap((page) => pageKeys[page] ?? [])
    .filter((key) => !built.has(key));
  if (missing.length > 0) setBuilt(new Set([...built, ...missing]));

  // The first page has the number 0 until pages join or leave before the one in view: that one keeps its number, so that it
  // stays where it is, even under a finger. A mark outside counts from 0 all the same.
  const [view, setView] = useState({ key: pageKeys[index], index, first: 0 });
  if (view.key !== pageKeys[index] || view.index !== index) {
    const hasStayed = view.key === pageKeys[index] && !given;
    const first = hasStayed ? view.first + view.index - index : view.first;
    setView({ key: pageKeys[index], index, first });
  }
  const { first } = view;

  useLayoutEffect(() => motion.setEnds(first, first + last), [motion, first, last]);
  const key = pageKeys[index];
  const shownKey = useRef(key);
  useLayoutEffect(() => {
    const isSamePage = key === shownKey.current;
    shownKey.current = key;
    if (motion.target === first + index) return;
    // It only got another number: nothing turns.
    if (isSamePage) motion.jumpTo(first + index);
    else void motion.turnTo(first + index);
  }, [motion, first, index, key]);

  return (
    <PagerRow
      motion={motion}
      isLocked={isLocked}
      onTouch={onTouch}
      onSettled={() => {
        if (motion.target !== first + index) onIndexChange(motion.target - first);
      }}
    >
      {pageKeys.map((key, page) => (
        <PagerPage
          key={key}
          page={first + page}
          isActive={page === index}
          isFar={!pages.includes(first + page)}
        >
          {built.has(key) && renderPage(page)}
        </PagerPage>
      ))}
    </PagerRow>
  );
}
