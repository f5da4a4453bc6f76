// A list that is put in order by finger, from the parts that every such list shares.
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { EdgeScroll } from '#platform/screen/gestures/EdgeScroll.ts';
import { ShiftingRows } from '#platform/screen/gestures/ShiftingRows.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';

/**
 * Positions are reckoned from this height, not measured: row 3 begins at 150. Rows drawn at
 * another height would no longer match them.
 */
const HEIGHT = 50;

export function DragPage() {
  const [names, setNames] = useState(() => Array.from({ length: 24 }, (_, index) => `Item ${index}`));
  const scroller = useRef<HTMLDivElement>(null);
  const floating = useRef<HTMLDivElement>(null);
  const edgeScroll = useRef<EdgeScroll>(null);
  const fingerY = useRef(0);
  const [rows] = useState(() => new ShiftingRows());
  const [lifted, setLifted] = useState('');

  // Runs for finger moves and for edge scrolling, and reads only refs, so an older render's copy
  // still works. With the scroller's top at 100, the finger at 330 and 200 scrolled, the floating
  // row goes to 205 and `rows` gets 430.
  const follow = () => {
    const top = scroller.current!.getBoundingClientRect().top;
    floating.current!.style.transform = `translateY(${fingerY.current - top - HEIGHT / 2}px)`;
    rows.moveTo(fingerY.current - top + scroller.current!.scrollTop);
  };
  usePan(scroller, {
    hold: 420,
    onStart({ y }, down) {
      const name = (down.target as Element).textContent;
      // Rendered at once, because `follow` below needs the floating element to be in the DOM
      // already.
      flushSync(() => setLifted(name));
      const entries = names.map((key, index) => ({ key, top: index * HEIGHT, height: HEIGHT, marginTop: 0 }));
      rows.lift(entries, names.indexOf(name));
      edgeScroll.current = new EdgeScroll(scroller.current!, y, { onScrolled: follow });
      fingerY.current = y;
      follow();
    },
    onMove({ y }) {
      fingerY.current = y;
      edgeScroll.current!.follow(y);
      follow();
    },
    onEnd(_, released) {
      // Stopped before the floating row is removed; a later scroll step would call `follow`
      // without an element to move.
      edgeScroll.current!.stop();
      const { from, to } = rows.drop();
      flushSync(() => {
        setLifted('');
        // `to` counts in the list without the lifted row: from 2 to 5 removes the name first, and
        // it ends up at index 5. A drag that wasn't released leaves the order alone.
        if (released) setNames(names.toSpliced(from, 1).toSpliced(to, 0, names[from]!));
      });
    },
  });
  return (
    <div className="fill">
      <div ref={scroller} className="list scroller">
        {names.map((name) => (
          <div key={name} ref={(element) => (element ? rows.register(name, element) : undefined)}>
            {name}
          </div>
        ))}
      </div>
      {lifted !== '' && (
        <div ref={floating} className="float">
          {lifted}
        </div>
      )}
    </div>
  );
}
