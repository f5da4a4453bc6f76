// The dialog of most screens: "back" does what a touch beside it or a swipe does.
import { ModalLayer, type ModalLayerProps } from '#platform/screen/layers/ModalLayer.tsx';

export function ZRNModal(props: ModalLayerProps) {
  return <ModalLayer onBackButtonPress={props.onBackdropPress ?? props.onSwipeComplete} {...props} />;
}
