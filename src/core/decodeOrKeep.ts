/** A part of a link without its "%" codes; as it stands where they make no sense. */
export function decodeOrKeep(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}
