// Steps that must not overtake one another.

/** Gives a function that begins each step when all before it have ended, also when one of them failed. */
export function takeTurns(): <T>(step: () => Promise<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve();
  return (step) => {
    const done = last.then(step);
    last = done.catch(() => {});
    return done;
  };
}
