// Counts the vibrations instead of making them.
import type { HapticKind, Haptics } from './Haptics.ts';

export interface MemoryHaptics extends Haptics {
  readonly triggered: HapticKind[];
}

export function memoryHaptics(): MemoryHaptics {
  const triggered: HapticKind[] = [];
  return { isAvailable: true, triggered, trigger: (kind) => void triggered.push(kind) };
}
