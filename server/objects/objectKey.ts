// Names of stored files say whose they are: nobody writes under another's, and nobody else reads the logs.

const KEY_PATTERNS = [
  /^avatar\/(?<account>[0-9a-f]{24})_\d+\.jpg$/,
  /^(?:task|suggestion|noteAtta|themePhone|diary)\/(?<account>[0-9a-f]{24})\/[0-9a-f]{24}\/[\w-][\w.-]{0,99}$/,
  /^logs\/sync\/(?<account>[0-9a-f]{24})\/\d{4}-\d\d-\d\d\.json$/,
];

/** null for a key that no account may write. */
export function ownerOfKey(key: string): string | null {
  for (const pattern of KEY_PATTERNS) {
    const account = pattern.exec(key)?.groups?.account;
    if (account) return account;
  }
  return null;
}

export const isPrivate = (key: string): boolean => key.startsWith('logs/');
