// Paths of the app's own files: absolute, and never able to leave the app's root.

/** The names between the slashes; throws on a path that isn't clean. */
export function splitPath(path: string): string[] {
  const [start, ...parts] = path.split('/');
  const isClean = start === '' && parts.length > 0 && parts.every((part) => !/^\.{0,2}$|[\\\0]/.test(part));
  if (!isClean) throw new Error(`Not a path inside the app's files: ${JSON.stringify(path)}`);
  return parts;
}

export const isAtOrUnder = (path: string, folder: string) => path === folder || path.startsWith(`${folder}/`);
