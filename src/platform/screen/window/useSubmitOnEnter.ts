// Enter submits a text field, except while an input method composes: there it only accepts the characters.
import type { KeyboardEvent } from 'react';

/** Some browsers end the composition before they report its Enter; only the key code still tells. */
const KEY_OF_INPUT_METHOD = 229;

/** Spread what it gives back on the field. */
export function useSubmitOnEnter(submit: () => void) {
  return {
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== 'Enter' || event.nativeEvent.isComposing || event.keyCode === KEY_OF_INPUT_METHOD)
        return;
      event.preventDefault();
      submit();
    },
  };
}
