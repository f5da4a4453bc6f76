// Versions of the app, written as "1.20.3".

/** To compare by: 1.20.3 lies above 1.9.9. What is missing or no number counts as 0. */
export function versionToNumber(version: string): number {
  const [major = 0, minor = 0, patch = 0] = version.split('.').map((part) => Number(part) || 0);
  return major * 1_000_000 + minor * 1000 + patch;
}

/** Important versions are told to the user after the update, and stand out in the change log. */
export const isImportantUpdate = (importance: number): boolean => importance >= 2;
