// Tabs side by side, turned by finger or by a bar of the caller's. A page is built when it first comes to rest in view,
// and kept from then on.
import { useLayoutEffect, useState, type ReactNode } from 'react';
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

  useLayoutEffect(() => motion.setEnds(0, last), [motion, last]);
  useLayoutEffect(() => {
    if (motion.target !== index) void motion.turnTo(index);
  }, [motion, index]);

  return (
    <PagerRow
      motion={motion}
      isLocked={isLocked}
      onTouch={onTouch}
      onSettled={() => {
        if (motion.target !== index) onIndexChange(motion.target);
      }}
    >
      {pageKeys.map((key, page) => (
        <PagerPage key={key} page={page} isActive={page === index}>
          {built.has(key) && renderPage(page)}
        </PagerPage>
      ))}
    </PagerRow>
  );
}
