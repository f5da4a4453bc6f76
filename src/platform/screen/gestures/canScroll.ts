// Whether something between a touched element and a container would scroll if the finger moved on.

/** `dx` and `dy` are the finger's travel: down shows what lies above. */
export function canScroll(
  touched: EventTarget | null,
  container: HTMLElement,
  dx: number,
  dy: number,
): boolean {
  let element = touched instanceof Element ? touched : null;
  for (; element && element !== container; element = element.parentElement) {
    const { scrollTop, scrollHeight, clientHeight, scrollLeft, scrollWidth, clientWidth } = element;
    const hasRoomBelow = scrollTop + clientHeight < scrollHeight - 1;
    const hasRoomRight = scrollLeft + clientWidth < scrollWidth - 1;
    const movesDown = dy > 0 ? scrollTop > 0 : dy < 0 && hasRoomBelow;
    const movesAside = dx > 0 ? scrollLeft > 0 : dx < 0 && hasRoomRight;
    if (!movesDown && !movesAside) continue;
    const { overflowX, overflowY } = getComputedStyle(element);
    if (movesDown && /auto|scroll/.test(overflowY)) return true;
    if (movesAside && /auto|scroll/.test(overflowX)) return true;
  }
  return false;
}
