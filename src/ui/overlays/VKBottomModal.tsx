// A sheet whose heights are told as "auto", percentages or pixels.
import { observer } from 'mobx-react-lite';
import { useImperativeHandle, useMemo, useRef, type ReactNode, type Ref } from 'react';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { CommonTrueSheet } from './CommonTrueSheet.tsx';
import type { TrueSheetHandle, VKBottomModalHandle } from './sheetHandle.ts';
import { snapPointsToDetents, type SnapPoint } from './snapPointsToDetents.ts';

export interface VKBottomModalOptions {
  /** What a screen reader calls the sheet. */
  label?: string;
  /**
   * Wins over `handleHeight` when set, `false` included.
   */
  grabber?: boolean;
  /** 0 hides the grabber, unless `grabber` says otherwise. */
  handleHeight?: number;
  handleIndicatorStyle?: { backgroundColor?: string };
  backgroundStyle?: { backgroundColor?: string };
  /** Stay at the sheet's upper and lower edge. */
  header?: ReactNode;
  footer?: ReactNode;
  onDidPresent?: () => void;
  /**
   * Called however the sheet went, by finger or by code; this type leaves out the flag that tells
   * the two apart.
   */
  onDismiss?: () => void;
}

interface VKBottomModalProps extends VKBottomModalOptions {
  ref?: Ref<VKBottomModalHandle>;
  /**
   * Called while this component renders, so observables read in it redraw the modal.
   */
  renderContent: () => ReactNode;
  customContentHeight?: readonly SnapPoint[];
}

export const VKBottomModal = observer(function VKBottomModal(props: VKBottomModalProps) {
  const sheet = useRef<TrueSheetHandle>(null);
  const { height } = useWindowSize();
  // The window's height is an input, so the detents are worked out anew when the window changes
  // size. The list is compared by identity: a caller that writes the array inline hands over a new
  // one, and new detents follow, with each render.
  const detents = useMemo(
    () => snapPointsToDetents(props.customContentHeight, height),
    [props.customContentHeight, height],
  );
  useImperativeHandle(
    props.ref,
    () => ({
      show: async (fill) => sheet.current?.present(fill),
      hide: async () => sheet.current?.dismiss(),
    }),
    [],
  );
  // The grabber shows by default, since a missing `handleHeight` is not 0. With `handleHeight` 0
  // it is hidden, and with `grabber` true beside that 0 it shows again.
  return (
    <CommonTrueSheet
      mRef={sheet}
      label={props.label}
      detents={detents}
      grabber={props.grabber ?? props.handleHeight !== 0}
      grabberColor={props.handleIndicatorStyle?.backgroundColor}
      backgroundColor={props.backgroundStyle?.backgroundColor}
      header={props.header}
      footer={props.footer}
      onDidPresent={props.onDidPresent}
      onDismiss={props.onDismiss}
    >
      {props.renderContent()}
    </CommonTrueSheet>
  );
});
