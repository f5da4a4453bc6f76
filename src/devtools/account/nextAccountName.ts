// Test accounts are numbered: the name after Test001 is Test002.

/** null: the name ends in no number. A number that outgrows its zeros gets longer. */
export function nextAccountName(name: string): string | null {
  const digits = /\d+$/.exec(name)?.[0];
  if (digits === undefined) return null;
  const next = String(BigInt(digits) + 1n).padStart(digits.length, '0');
  return name.slice(0, -digits.length) + next;
}
