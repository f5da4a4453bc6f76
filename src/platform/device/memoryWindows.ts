// Windows of the tests: whoever is given the same device is a window of it.
import { takeTurns } from '#platform/takeTurns.ts';
import type { Windows } from './Windows.ts';

export function memoryWindows(): Windows {
  const inTurn = takeTurns();
  return { inTurn: (_name, work) => inTurn(work) };
}
