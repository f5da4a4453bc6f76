// Pagers without an end: five physical pages in a loop show the logical page and two on either side of it.
import { add } from 'date-fns/add';

export const INFINITE_CAROUSEL_WINDOW_SIZE = 5;
/** The logical page that every pager starts on. */
export const INFINITE_CAROUSEL_CENTER_INDEX = 2;

function positiveModulo(a: number, n: number): number {
  return ((a % n) + n) % n;
}

/** The physical page that shows a logical page. */
export function getCenterPhysicalIndex(logicalPage: number): number {
  return positiveModulo(logicalPage, INFINITE_CAROUSEL_WINDOW_SIZE);
}

/** What each physical page shows; `make` gets the page's distance from the default page. */
export function computeInfiniteCarouselWindow<Base, Value>(
  base: Base,
  defaultIndex: number,
  logicalPage: number,
  make: (base: Base, offset: number) => Value,
): Value[] {
  const center = getCenterPhysicalIndex(logicalPage);
  return Array.from({ length: INFINITE_CAROUSEL_WINDOW_SIZE }, (_, physicalPage) => {
    const steps = positiveModulo(physicalPage - center + 2, INFINITE_CAROUSEL_WINDOW_SIZE) - 2;
    return make(base, logicalPage + steps - defaultIndex);
  });
}

export function computeInfiniteDateWindow(
  base: Date,
  defaultIndex: number,
  logicalPage: number,
  unit: 'month' | 'week',
): Date[] {
  return computeInfiniteCarouselWindow(base, defaultIndex, logicalPage, (date, offset) =>
    add(date, { [`${unit}s`]: offset }),
  );
}
