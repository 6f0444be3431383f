/*
 * Feeds stripPhoto short made-up files and compares what is left byte for byte, or expects it to
 * throw where nothing is named as kept. The files are strings in which each character stands for
 * one byte, hence latin1 both ways.
 */
import { expect, test } from 'vitest';
import { stripPhoto } from './stripPhoto';

function png(chunks: string): string {
  // Length 5, name, five bytes of data and four in place of the checksum: 17 bytes, as stripPng
  // steps, which doesn't check the sum.
  const written = chunks.split(' ').map((name) => `\0\0\0\x05${name}12345 crc`);
  return `\x89PNG\r\n\x1a\n${written.join('')}`;
}

const photos: [name: string, file: string, kept: string | undefined][] = [
  [
    'a PNG brings no colour profile, text, rotation or second frame',
    png('IHDR iCCP zTXt iTXt eXIf acTL fcTL IDAT IDAT fcTL fdAT IEND'),
    png('IHDR IDAT IDAT IEND'),
  ],
  ['a palette keeps its transparency', png('IHDR PLTE tRNS IDAT'), png('IHDR PLTE tRNS IDAT')],
  ['of one that broke off, what came is shown', png('IHDR IDAT').slice(0, -2), png('IHDR IDAT').slice(0, -2)],
  ['a JPEG keeps its rotation', '\xff\xd8\xff\xe1 Exif', '\xff\xd8\xff\xe1 Exif'],
  ['a WebP is whole', 'RIFF\n\r\0\0WEBPVP8X', 'RIFF\n\r\0\0WEBPVP8X'],
  ['an icon may hold any PNG', `\0\0\x01\0\x01\0${png('IHDR iCCP')}`, undefined],
  ['AVIF', '\0\0\0\x1cftypavis', undefined],
  ['JPEG XL', '\xff\x0a and more', undefined],
  ['a drawing', '<svg xmlns="http://www.w3.org/2000/svg"/>', undefined],
];
test.each(photos)('%s', async (_name, file, kept) => {
  const strip = () => stripPhoto(new Uint8Array(Buffer.from(file, 'latin1')).buffer);
  if (kept === undefined) expect(strip).toThrow('no photo');
  else expect(Buffer.from(await strip().arrayBuffer()).toString('latin1')).toBe(kept);
});
