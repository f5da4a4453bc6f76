// Several gestures can lie under one finger: a row in a list in a pager in a drawer. One of them gets it.

interface Contest {
  /** The gesture that has begun; all others give up. */
  owner: object | null;
  /** Undecided gestures for which the others wait. */
  readonly first: Set<object>;
}

const contests = new WeakMap<PointerEvent, Contest>();

/** Every gesture under a finger receives the same event when the finger goes down, so that names the contest. */
export function contestOver(down: PointerEvent): Contest {
  const known = contests.get(down);
  if (known) return known;
  const contest: Contest = { owner: null, first: new Set() };
  contests.set(down, contest);
  return contest;
}
