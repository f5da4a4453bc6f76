// At which corner of a button its menu opens, so that it grows towards the middle of the window.
import { VKFloatingViewPosition } from '#core/VKFloatingViewPosition.ts';
import type { Frame } from '#platform/screen/measureInWindow.ts';
import { viewport } from '#platform/screen/viewport.ts';

export type PositionStrategy = (button: Frame) => VKFloatingViewPosition;

const { LEFT_TOP, LEFT_BOTTOM, RIGHT_TOP, RIGHT_BOTTOM } = VKFloatingViewPosition;

const isInUpperHalf = ({ y, height }: Frame) => y + height / 2 < viewport.window.current().height / 2;
const isInLeftHalf = ({ x, width }: Frame) => x + width / 2 < viewport.window.current().width / 2;

const smartLeft: PositionStrategy = (button) => (isInUpperHalf(button) ? LEFT_TOP : LEFT_BOTTOM);
const smartRight: PositionStrategy = (button) => (isInUpperHalf(button) ? RIGHT_TOP : RIGHT_BOTTOM);

export const PositionStrategies = {
  smartLeft,
  smartRight,
  auto: (button) => (isInLeftHalf(button) ? smartRight(button) : smartLeft(button)),
} satisfies Record<string, PositionStrategy>;
