// A double press is one press. Its first half may open, close, turn or move something, and the second half would then reach
// whatever lies under the finger by now, which nobody meant to touch. So it reaches nothing. What stays under the finger takes
// every press, unless it does something else by now and says so by its name.

/** Milliseconds between the halves, and pixels: what comes later or elsewhere is a press of its own. */
const LONGEST_PAUSE = 300;
const LONGEST_WAY = 16;

/** For a control that a second press would turn back, such as the mark of a task: there, both halves count as one press. */
export const ONE_PRESS = { 'data-one-press': '' } as const;
/** Milliseconds, for such a control. */
const TURN_BACK_PAUSE = 400;

interface Press {
  control: Element;
  /** Before the press changed anything. */
  name: string | null;
  x: number;
  y: number;
  /** When it had gone up again. */
  time: number;
  /** When the user could first see what the press did. */
  shownTime: number;
}

/** The last press that reached something. */
let lastPress: Press | null = null;
/** When the finger went down, not when a busy app comes to hear of it. */
let downTime = 0;

const CONTROLS = 'button, a, label, input, textarea, select, [tabindex="0"]';

/** What a press on an element presses: the button around an icon, the field of a label. */
function controlOf(touched: Element): Element {
  const control = touched.closest(CONTROLS);
  return (control instanceof HTMLLabelElement && control.control) || control || touched;
}

const nameOf = ({ ariaLabel, textContent }: Element): string | null => ariaLabel ?? textContent;

/** What a press can be to the last one. `way`: the pixels between them. */
type Case = (control: Element, last: Press, way: number) => boolean;

const turnsBack: Case = (control, last) => control === last.control && control.hasAttribute('data-one-press');

const doesTheSame: Case = (control, last) => control === last.control && nameOf(control) === last.name;

const isElsewhere: Case = (_control, _last, way) => way >= LONGEST_WAY;

/** Of a text or picture, a double press may touch two parts. Two controls so close together are never meant so quickly. */
const isOnPartOfSame: Case = (control, last, way) => {
  if (control.matches(CONTROLS) && last.control.matches(CONTROLS)) return false;
  const touched = document.elementFromPoint(last.x, last.y);
  return touched !== null && doesTheSame(controlOf(touched), last, way);
};

const isBeforeAnythingShows: Case = (_control, { shownTime }) => downTime < shownTime;

/** "Back" closed its page and stands in the same place on the next one: several quick presses are meant. */
const isBackAgain: Case = (control, { control: last }) =>
  last.closest('[data-phase="leaving"]') !== null && nameOf(control) === nameOf(last);

const isOnSomethingElse: Case = () => true;

const ALWAYS = Infinity;
const NEVER = -Infinity;

/** The first case that fits says how soon after the last press this one has to come to be its second half. */
const CASES: readonly (readonly [fits: Case, milliseconds: number])[] = [
  [turnsBack, TURN_BACK_PAUSE],
  [doesTheSame, NEVER],
  [isElsewhere, NEVER],
  [isOnPartOfSame, NEVER],
  [isBeforeAnythingShows, ALWAYS],
  [isBackAgain, NEVER],
  [isOnSomethingElse, LONGEST_PAUSE],
];

export function isSecondHalf({ target, clientX, clientY }: MouseEvent): boolean {
  const last = lastPress;
  if (!last) return false;
  const control = controlOf(target as Element);
  const way = Math.hypot(clientX - last.x, clientY - last.y);
  const [, longestPause] = CASES.find(([fits]) => fits(control, last, way))!;
  return downTime - last.time < longestPause;
}

function onClick(event: MouseEvent): void {
  const isByKey = event.detail === 0;
  if (isByKey) return;
  if (isSecondHalf(event)) {
    event.stopImmediatePropagation();
    event.preventDefault();
    return;
  }
  const { target, clientX: x, clientY: y, timeStamp: time } = event;
  const control = controlOf(target as Element);
  const press = { control, name: nameOf(control), x, y, time, shownTime: Infinity };
  lastPress = press;
  requestAnimationFrame(() => (press.shownTime = performance.now()));
}

function listen(): void {
  addEventListener('pointerdown', ({ timeStamp }) => (downTime = timeStamp), { capture: true });
  // This is what would give a text field the focus, and open the keyboard.
  addEventListener('mousedown', (event) => isSecondHalf(event) && event.preventDefault(), { capture: true });
  addEventListener('click', onClick, { capture: true });
  // A key between two presses parts them.
  addEventListener('keydown', () => (lastPress = null), { capture: true });
}
if (typeof window !== 'undefined') listen();
