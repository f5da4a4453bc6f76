// The window's size and class, for whatever chooses its layout by them.
import { type Size, useWindowSize } from '#platform/screen/window/viewport.ts';
import { getWindowClass, isExpandedClass, isWideClass, type WindowClass } from './windowClass.ts';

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
