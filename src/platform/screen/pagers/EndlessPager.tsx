// Weeks, months and other pages without an end. Only the one in view and its neighbours are drawn.
import { useLayoutEffect, useState, type ReactNode } from 'react';
import { PagerMotion } from './PagerMotion.ts';
import { PagerPage, PagerRow } from './PagerRow.tsx';
import { usePreparedPages } from './usePreparedPages.ts';

interface EndlessPagerProps {
  /** Any whole number is a page. */
  renderPage: (page: number) => ReactNode;
  /** Called as soon as a turn passes the half. */
  onPageChange?: (page: number) => void;
  /** The finger has let go, or the wheel has turned, and the pager rests on this page. */
  onSettled?: (page: number) => void;
  /** The caller's own, to turn pages by a button or to follow the position; else the pager starts at page 0. */
  motion?: PagerMotion;
}

export function EndlessPager({ renderPage, onPageChange, onSettled, motion: given }: EndlessPagerProps) {
  const [own] = useState(() => new PagerMotion());
  const motion = given ?? own;
  const { pages, onTouch } = usePreparedPages(motion);
  const [activePage, setActivePage] = useState(() => Math.round(motion.position.get()));
  // Whether a page can be reached concerns all that stands in it: the one that leaves has time until the row rests.
  const [restingPage, setRestingPage] = useState(activePage);

  useLayoutEffect(
    () =>
      motion.position.subscribe((position, previous) => {
        const page = Math.round(position);
        if (position === motion.target) setRestingPage(page);
        if (page === Math.round(previous)) return;
        setActivePage(page);
        onPageChange?.(page);
      }),
    [motion, onPageChange],
  );

  return (
    <PagerRow motion={motion} turnsByWheel onTouch={onTouch} onSettled={() => onSettled?.(motion.target)}>
      {pages.map((page) => (
        <PagerPage key={page} page={page} isActive={page === activePage || page === restingPage}>
          {renderPage(page)}
        </PagerPage>
      ))}
    </PagerRow>
  );
}
