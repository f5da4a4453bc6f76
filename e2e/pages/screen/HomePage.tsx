// Opens everything that lies over a page, each from within the other.
import { useRef, useState } from 'react';
import { ModalLayer } from '#platform/screen/layers/ModalLayer.tsx';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { Sheet, type SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import type { Routes } from './Routes.ts';

/**
 * Draws the start screen of the test page: buttons that lead to the other routes, and the sheets,
 * dialogs, menu and toast that lie over it. These layers are siblings in the tree, even where one
 * is opened by a button inside another. The sheets open through their refs, the rest through state
 * held here. The sheets' callbacks and the Enter hook add words to one list, which the output
 * element prints, so the order of events can be read from the page.
 */
const PAGES = ['Pager', 'Drawer', 'Tabs', 'Pane', 'Drag', 'Zoom', 'Keyboard'] as const;
/**
 * The long sheet shows all sixty rows, the short one a slice of them, so growing it beyond sixty
 * lines adds nothing.
 */
const ROWS = Array.from({ length: 60 }, (_, row) => row);

export function HomePage({ navigation }: ScreenProps<Routes, 'Home'>) {
  // Null until the sheets are mounted. `present()` is called on them with `!` in click handlers
  // alone, which cannot run before that.
  const shortSheet = useRef<SheetHandle>(null);
  const longSheet = useRef<SheetHandle>(null);
  const [events, setEvents] = useState<string[]>([]);
  // Set by the short sheet as well as by the dialog: one menu layer serves both, and it stands
  // after the dialogs in the tree.
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const [isDialogOpen, setIsDialogOpen] = useState(false);
  // This dialog gets no handler for the backdrop or the back button, so its own Unlock button is
  // what clears the flag.
  const [isLocked, setIsLocked] = useState(false);
  const [isToastShown, setIsToastShown] = useState(false);
  // Each press of Grow adds three, so the open sheet's content goes from 1 line to 4, then 7.
  const [lines, setLines] = useState(1);
  // Printed in the button, so a test can tell whether a touch reached the page itself.
  const [touches, setTouches] = useState(0);
  // Appends to the latest list, not to the one this render saw. Two events before the next render,
  // such as "presented" and "focused", would otherwise leave just the second.
  const tell = (event: string) => setEvents((told) => [...told, event]);
  const submitOnEnter = useSubmitOnEnter(() => tell('submitted'));

  return (
    <div className="page">
      <button onClick={() => navigation.navigate('Number', { value: 1 })}>Number</button>
      {PAGES.map((name) => (
        <button key={name} onClick={() => navigation.navigate(name)}>
          {name}
        </button>
      ))}
      <button onClick={() => void shortSheet.current!.present()}>Short sheet</button>
      <button onClick={() => void longSheet.current!.present()}>Long sheet</button>
      <button onClick={() => setIsLocked(true)}>Locked dialog</button>
      <button onClick={() => setIsToastShown(true)}>Toast</button>
      <button aria-label="Touched" onClick={() => setTouches(touches + 1)}>
        Touched {touches}
      </button>
      <input aria-label="Field" {...submitOnEnter} />
      <output>{events.join(' ')}</output>

      <Sheet
        ref={shortSheet}
        label="Short"
        onDidPresent={() => tell('presented')}
        onDidFocus={() => tell('focused')}
        onDidDismiss={() => tell('dismissed')}
      >
        <div className="rows" style={{ padding: 24 }}>
          {ROWS.slice(0, lines).map((row) => (
            <div key={row}>Line {row}</div>
          ))}
          <button onClick={() => setLines(lines + 3)}>Grow</button>
          <button onClick={() => void longSheet.current!.present()}>Another sheet</button>
          <button onClick={() => setIsMenuOpen(true)}>Menu</button>
          <button onClick={() => setIsDialogOpen(true)}>Dialog</button>
        </div>
      </Sheet>
      <Sheet
        ref={longSheet}
        label="Long"
        detents={[0.5, 0.9]}
        header={<div style={{ padding: '24px 24px 8px' }}>Header</div>}
        footer={<div style={{ padding: 16, background: 'var(--card)' }}>Footer</div>}
        onDidPresent={(index) => tell(`rests:${index}`)}
      >
        <div className="rows" style={{ padding: '0 24px' }}>
          {ROWS.map((row) => (
            <div key={row}>Row {row}</div>
          ))}
        </div>
      </Sheet>
      <ModalLayer
        isVisible={isDialogOpen}
        label="Question"
        swipeDirection="down"
        onSwipeComplete={() => setIsDialogOpen(false)}
        onBackButtonPress={() => setIsDialogOpen(false)}
      >
        <div className="card">
          <button onClick={() => setIsMenuOpen(true)}>Menu over dialog</button>
        </div>
      </ModalLayer>
      <ModalLayer isVisible={isLocked} label="Locked">
        <div className="card">
          <button onClick={() => setIsLocked(false)}>Unlock</button>
        </div>
      </ModalLayer>
      <ModalLayer
        isVisible={isMenuOpen}
        style={{ position: 'absolute', top: 100, right: 16 }}
        onBackdropPress={() => setIsMenuOpen(false)}
        onBackButtonPress={() => setIsMenuOpen(false)}
      >
        <div className="card" role="menu">
          <button role="menuitem">Entry</button>
        </div>
      </ModalLayer>
      <Overlay isShown={isToastShown} isAlwaysUsable>
        <div className="toast" role="status">
          Saved
        </div>
      </Overlay>
    </div>
  );
}
