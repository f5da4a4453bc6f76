// The window's size and class. Screens choose between layouts by the class, not by the device.
import { useWindowSize, type Size } from '#platform/screen/window/viewport.ts';

interface WindowClassInfo extends Size {
  windowClass: WindowClass;
  isWide: boolean;
  isExpanded: boolean;
}

export function useWindowClass(): WindowClassInfo {
  const { width, height } = useWindowSize();
  const windowClass = getWindowClass(width);
  return {
    width,
    height,
    windowClass,
    isWide: isWideClass(windowClass),
    isExpanded: isExpandedClass(windowClass),
  };
}

type WindowClass = 'compact' | 'medium' | 'expanded' | 'large';

/** Layout pixels: the least width of each class above "compact". */
const BREAKPOINT_MEDIUM = 600;
const BREAKPOINT_EXPANDED = 840;
const BREAKPOINT_LARGE = 1200;

export function getWindowClass(width: number): WindowClass {
  if (width < BREAKPOINT_MEDIUM) return 'compact';
  if (width < BREAKPOINT_EXPANDED) return 'medium';
  return width < BREAKPOINT_LARGE ? 'expanded' : 'large';
}

/** A rail at the side takes the place of the tab bar. */
export const isWideClass = (windowClass: WindowClass): boolean => windowClass !== 'compact';

/** A list and its detail stand side by side. */
export const isExpandedClass = (windowClass: WindowClass): boolean =>
  windowClass === 'expanded' || windowClass === 'large';
