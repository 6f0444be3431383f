/** All that draws a PNG. The browser reads the rest with its head: a colour profile of 60 kB can unfold to gigabytes. */
const DRAWING_CHUNKS = ['IHDR', 'PLTE', 'tRNS', 'IDAT', 'IEND'];
const SIGNATURE_BYTES = 8;
/** Length, name and checksum. */
const CHUNK_FRAME_BYTES = 12;

/**
 * JPEG, GIF, WebP and BMP pack only their pixels. JPEG XL packs its colour profile, an icon may hold a PNG, and the tables
 * of an AVIF can name so many frames that the browser counts them for minutes.
 */
const HARMLESS_KINDS = /^(\xff\xd8\xff|GIF8|RIFF....WEBP|BM)/s;

/** What may reach the browser of a photo whose address a stranger chose. Fails for whatever is none. */
export function stripPhoto(data: ArrayBuffer): Blob {
  const bytes = new Uint8Array(data);
  const head = readText(bytes, 0, 12);
  const isPng = head.startsWith('\x89PNG');
  if (!isPng && !HARMLESS_KINDS.test(head)) throw new Error('no photo');
  // Under this type the browser reads all kinds of photos, but no SVG: one of 1 kB can hold the page up for ever.
  return new Blob([isPng ? stripPng(bytes) : bytes], { type: 'image/png' });
}

function stripPng(bytes: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer> {
  const view = new DataView(bytes.buffer);
  const kept = bytes.slice();
  let length = SIGNATURE_BYTES;
  for (let at = SIGNATURE_BYTES, end = 0; at + CHUNK_FRAME_BYTES <= bytes.length; at = end) {
    end = at + CHUNK_FRAME_BYTES + view.getUint32(at);
    if (!DRAWING_CHUNKS.includes(readText(bytes, at + 4, 4))) continue;
    const chunk = bytes.subarray(at, end);
    kept.set(chunk, length);
    length += chunk.length;
  }
  return kept.subarray(0, length);
}

function readText(bytes: Uint8Array, at: number, length: number): string {
  return String.fromCharCode(...bytes.subarray(at, at + length));
}
