// Short vibrations that answer a touch.

export type HapticKind = 'impactLight' | 'impactMedium' | 'impactHeavy';

export interface Haptics {
  readonly isAvailable: boolean;
  trigger(kind: HapticKind): void;
}
