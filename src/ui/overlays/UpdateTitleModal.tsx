// A one-line entry sheet that starts with a given text each time it opens.
import { useContext } from 'react';
import { TrueSheetPresentationContext } from './CommonTrueSheet.tsx';
import { CreateEasyTaskListModal, type CreateEasyTaskListModalProps } from './EasyTaskListModalHost.tsx';

interface UpdateTitleModalProps extends Pick<CreateEasyTaskListModalProps, 'sendLabel' | 'sendTestID'> {
  /** The text to start with. One that changes meanwhile leaves what the user has typed. */
  title: string;
  /** The heading. */
  navTitle: string;
  /** -1: as long as it likes. */
  maxLength?: number;
  placeHolder?: string;
  /** Gets the text as it was typed, be it empty. */
  onEditText: (text: string) => void;
}

/** Layout pixels, above the bottom inset. */
export const UPDATE_TITLE_HEIGHT = 144;

export function UpdateTitleModal({
  maxLength = -1,
  placeHolder = '做点什么好呢？',
  onEditText,
  ...texts
}: UpdateTitleModalProps) {
  const isPresented = useContext(TrueSheetPresentationContext) > 0;
  return (
    <CreateEasyTaskListModal
      // Another key starts the field afresh: when the sheet opens, not when one over it has gone.
      key={String(isPresented)}
      {...texts}
      maxLength={maxLength}
      placeHolder={placeHolder}
      onEditText={async (text) => onEditText(text)}
    />
  );
}
