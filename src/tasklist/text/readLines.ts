// The lines into which the browser has broken a text.

/** `node` must be laid out; otherwise its text counts as one line. */
export function readLines(node: Text): string[] {
  const text = node.data;
  const range = document.createRange();
  const spansLines = (start: number, end: number) => {
    range.setStart(node, start);
    range.setEnd(node, end);
    return new Set(Array.from(range.getClientRects(), ({ top }) => top)).size > 1;
  };
  const lines: string[] = [];
  for (let start = 0; start < text.length;) {
    let [low, high] = [start + 1, text.length];
    while (low < high) {
      const middle = Math.ceil((low + high) / 2);
      if (spansLines(start, middle)) high = middle - 1;
      else low = middle;
    }
    lines.push(text.slice(start, low));
    start = low;
  }
  return lines;
}
