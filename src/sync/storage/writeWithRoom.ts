// Writing on a device that may be full.

/** Enough for any photo. What fails all the same fails for another reason, and what could still make room stays. */
const MOST_ROUNDS = 2;

/** Tries again when it fails and something has made room for it. `makeRoom`: false when nothing is left that could go. */
export async function writeWithRoom<T>(
  write: () => Promise<T>,
  makeRoom: () => Promise<boolean>,
): Promise<T> {
  for (let round = 0; ; round++) {
    try {
      return await write();
    } catch (error) {
      if (round === MOST_ROUNDS || !(await makeRoom())) throw error;
    }
  }
}
