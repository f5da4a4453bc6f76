// The bottom sheet that all screens use: in the theme's colours, counted while it is on the screen.
import { createContext, type CSSProperties, useRef, useState } from 'react';
import { Sheet, type SheetProps } from '#platform/screen/layers/Sheet.tsx';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { SHEET_MAX_WIDTH } from '#ui/controls/layoutWidths.ts';
import { StaticPaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { markSheetDismissed, markSheetPresented } from './sheetRegistry.ts';

/** Free above the content of a sheet with a grabber. */
export const TRUE_SHEET_CONTENT_TOP_INSET = 24;

/**
 * How often the sheet around a piece of content has come to the front since it opened; 0 while it is not open, and outside
 * sheets. Counts from the first moment on: a field that starts afresh then takes nothing from a user who types at once.
 */
export const TrueSheetPresentationContext = createContext(0);

/** The same, but it counts when the sheet has come to rest in front, and may open the keyboard. */
export const TrueSheetFocusContext = createContext(0);

type SheetOptions =
  | 'ref'
  | 'children'
  | 'label'
  | 'detents'
  | 'header'
  | 'footer'
  | 'maxContentHeight'
  | 'onDidPresent';

export interface CommonTrueSheetProps extends Pick<SheetProps, SheetOptions> {
  /** `byFinger`: the user pushed it down or touched the page beside it. */
  onDismiss?: (byFinger: boolean) => void;
  backgroundColor?: string;
  grabber?: boolean;
  grabberColor?: string;
  contentContainerStyle?: CSSProperties;
}

export function CommonTrueSheet({
  children,
  onDismiss,
  backgroundColor,
  grabber = true,
  grabberColor,
  header,
  contentContainerStyle,
  ...sheetProps
}: CommonTrueSheetProps) {
  const isCounted = useRef(false);
  const [presentations, setPresentations] = useState(0);
  const [focuses, setFocuses] = useState(0);
  const window = useWindowSize();
  const topInset = grabber ? TRUE_SHEET_CONTENT_TOP_INSET : 0;

  return (
    <Sheet
      {...sheetProps}
      maxContentWidth={SHEET_MAX_WIDTH}
      hasGrabber={grabber}
      style={{
        background: backgroundColor,
        ...(grabberColor && { '--sheet-grabber': grabberColor }),
      }}
      header={header && <div style={{ paddingTop: topInset }}>{header}</div>}
      contentStyle={{ paddingTop: header ? 0 : topInset, ...contentContainerStyle }}
      onWillFocus={() => {
        // From its first moment on, not only when it rests: a dialog may be asked for while it is still rising.
        if (!isCounted.current) markSheetPresented();
        isCounted.current = true;
        setPresentations((count) => count + 1);
      }}
      onDidFocus={() => setFocuses((count) => count + 1)}
      onDidDismiss={(byFinger) => {
        if (isCounted.current) markSheetDismissed();
        isCounted.current = false;
        setPresentations(0);
        setFocuses(0);
        onDismiss?.(byFinger);
      }}
    >
      <StaticPaneSizeProvider width={Math.min(window.width, SHEET_MAX_WIDTH)} height={window.height}>
        <TrueSheetPresentationContext value={presentations}>
          <TrueSheetFocusContext value={focuses}>{children}</TrueSheetFocusContext>
        </TrueSheetPresentationContext>
      </StaticPaneSizeProvider>
    </Sheet>
  );
}
