// A text may change while the caret stands in it: another device has added something. Browsers put the caret at the end then; around
// the field, this leaves it, or what is selected, between the same letters.
import { Component, type ReactNode } from 'react';

type Before = Pick<HTMLTextAreaElement, 'value' | 'selectionStart' | 'selectionEnd'> & {
  field: HTMLTextAreaElement;
};

/** A class, for no hook comes before the browser gets the new text. */
export class SteadyCaret extends Component<{ children: ReactNode }> {
  override getSnapshotBeforeUpdate(): Before | null {
    const field = document.activeElement;
    if (!(field instanceof HTMLTextAreaElement)) return null;
    const { value, selectionStart, selectionEnd } = field;
    return { field, value, selectionStart, selectionEnd };
  }

  override componentDidUpdate(_props: unknown, _state: unknown, before: Before | null): void {
    if (!before || before.field.value === before.value) return;
    const { field, value, selectionStart, selectionEnd } = before;
    const [start, end] = [selectionStart, selectionEnd].map((place) => placeIn(field.value, value, place));
    field.setSelectionRange(start!, end!);
  }

  override render(): ReactNode {
    return this.props.children;
  }
}

function placeIn(text: string, before: string, place: number): number {
  const isSameBehind = text.endsWith(before.slice(place));
  return isSameBehind ? text.length - (before.length - place) : place;
}
