// The dialog of most screens: "back" does what a touch beside it or a swipe does.
import { ModalLayer, type ModalLayerProps } from '#platform/screen/layers/ModalLayer.tsx';
import { useWindowSize } from '#platform/screen/window/viewport.ts';

export function ZRNModal(props: ModalLayerProps) {
  return <ModalLayer onBackButtonPress={props.onBackdropPress ?? props.onSwipeComplete} {...props} />;
}

/** The height that a full-screen dialog can fill. The page reaches under the system's bars, so it is the window's. */
export const useZRNModalHeight = (): number => useWindowSize().height;
