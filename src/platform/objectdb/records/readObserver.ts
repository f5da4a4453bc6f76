// Lets an observer library follow which records a computation read.

/** Something that can be read and change: a record, or the records of a class for links that wait for a target. */
interface Observed {
  /** The observer's own mark on it. */
  $atom: unknown;
}

interface ReadObserver {
  read(observed: Observed): void;
  /** Called after a transaction, whether it was committed or rolled back. */
  changed(observed: Iterable<Observed>): void;
}

/** A plain variable, since every read of a property looks at it. */
export const readObserver: { current: ReadObserver | null } = { current: null };
