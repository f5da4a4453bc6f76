// A PNG may bring texts beside its picture, compressed ones too: a small file could fill all memory with them before anybody knows how
// large the picture is.

const SIGNATURE = Buffer.from('\x89PNG\r\n\x1a\n', 'latin1');
/** Bytes around the data of a chunk: its length, its name, and a checksum. */
const [LENGTH, NAME, CHECKSUM] = [4, 4, 4];
/** The picture, its colours, and which side is up. */
const NEEDED = /^(?:IHDR|PLTE|tRNS|IDAT|IEND|gAMA|cHRM|sRGB|iCCP|eXIf)$/;

/** Any other file stays as it is: none of the kinds that are opened compresses anything but its picture. */
export function withoutTexts(file: Uint8Array): Uint8Array {
  const content = Buffer.from(file.buffer, file.byteOffset, file.length);
  if (!content.subarray(0, SIGNATURE.length).equals(SIGNATURE)) return file;
  const needed = Buffer.alloc(content.length);
  let size = content.copy(needed, 0, 0, SIGNATURE.length);
  for (let start = SIGNATURE.length, end; start + LENGTH + NAME <= content.length; start = end) {
    end = start + LENGTH + NAME + content.readUInt32BE(start) + CHECKSUM;
    const name = content.toString('latin1', start + LENGTH, start + LENGTH + NAME);
    if (NEEDED.test(name)) size += content.copy(needed, size, start, end);
  }
  return needed.subarray(0, size);
}
