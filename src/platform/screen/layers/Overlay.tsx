// A layer over the whole app, outside the screens: the ground of sheets, dialogs, menus and toasts.
import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { ALWAYS_USABLE, openModal } from './modality.ts';
import css from './Overlay.module.css';

interface OverlayProps {
  isShown: boolean;
  /** Nothing below can be touched or reached by key until this turns false or the overlay closes. */
  isModal?: boolean;
  /** Lies above all others and stays usable while something modal is open, as toasts do. */
  isAlwaysUsable?: boolean;
  /** Content that was shown once stays mounted while the overlay is hidden. */
  keepsContent?: boolean;
  children: ReactNode;
}

export function Overlay({ isShown, isModal, isAlwaysUsable, keepsContent, children }: OverlayProps) {
  const host = useRef<HTMLDivElement>(null);
  const isInPlace = useRef(false);
  const [wasShown, setWasShown] = useState(false);
  if (isShown && !wasShown) setWasShown(true);

  useLayoutEffect(() => {
    if (!isShown) return;
    // A new overlay stands last by itself; one that is shown again must pass what opened in the meantime.
    if (isInPlace.current) document.body.append(host.current!);
    isInPlace.current = true;
  }, [isShown]);
  useLayoutEffect(() => (isShown && isModal ? openModal(host.current!) : undefined), [isShown, isModal]);

  if (!isShown && !(keepsContent && wasShown)) return null;
  return createPortal(
    <div
      ref={host}
      className={css.overlay}
      hidden={!isShown}
      tabIndex={isModal === undefined ? undefined : -1}
      {...(isAlwaysUsable && { [ALWAYS_USABLE]: '' })}
    >
      {children}
    </div>,
    document.body,
  );
}
