// Weeks, months and other pages without an end: five are drawn, the one in view and two on either side.
import { useLayoutEffect, useState, type ReactNode } from 'react';
import { PagerMotion } from './PagerMotion.ts';
import { PagerPage, PagerRow } from './PagerRow.tsx';

interface EndlessPagerProps {
  /** Any whole number is a page. What costs time belongs only on the active one. */
  renderPage: (page: number, isActive: boolean) => ReactNode;
  /** Called as soon as a turn passes the half. */
  onPageChange?: (page: number) => void;
  /** The caller's own, to turn pages by a button or to follow the position; else the pager starts at page 0. */
  motion?: PagerMotion;
}

const DRAWN = 5;
const TO_EITHER_SIDE = 2;

/** Each of the five places in the document keeps its page until that is three pages away. */
function pageAtPlace(place: number, activePage: number): number {
  const first = activePage - TO_EITHER_SIDE;
  return first + ((((place - first) % DRAWN) + DRAWN) % DRAWN);
}

export function EndlessPager({ renderPage, onPageChange, motion: given }: EndlessPagerProps) {
  const [own] = useState(() => new PagerMotion());
  const motion = given ?? own;
  const [activePage, setActivePage] = useState(() => Math.round(motion.position.get()));

  useLayoutEffect(
    () =>
      motion.position.subscribe((position, previous) => {
        const page = Math.round(position);
        if (page === Math.round(previous)) return;
        setActivePage(page);
        onPageChange?.(page);
      }),
    [motion, onPageChange],
  );

  return (
    <PagerRow motion={motion}>
      {Array.from({ length: DRAWN }, (_, place) => {
        const page = pageAtPlace(place, activePage);
        const isActive = page === activePage;
        return (
          <PagerPage key={place} page={page} isActive={isActive}>
            {renderPage(page, isActive)}
          </PagerPage>
        );
      })}
    </PagerRow>
  );
}
