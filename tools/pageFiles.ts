/*
 * Reads the version, style and loading markup that go into the page's HTML, and draws the tab's
 * icon as a GIF.
 */
import { readFile } from 'node:fs/promises';
import sharp from 'sharp';
import { coin } from '../content/kit/coin';
import { picture } from '../content/kit/draw';
import type { PageParts } from '../page/html';
import { root } from './paths';

export async function readPageFiles(): Promise<Pick<PageParts, 'version' | 'style' | 'loadingPicture'>> {
  // The names on the left must keep the order of the paths.
  const [style, loadingPicture, manifest] = await Promise.all(
    ['page/style.css', 'page/loading.html', 'package.json'].map((file) => readFile(root + file, 'utf8')),
  );
  return {
    version: (JSON.parse(manifest!) as { version: string }).version,
    style: style!.replace(/\/\*.*?\*\//gs, '').replace(/\s+/g, ' '),
    loadingPicture: loadingPicture!.trim(),
  };
}

/** The icon of the browser's tab. */
export function drawIcon(): Promise<Buffer> {
  // The box runs from -50 to 50 both ways, so the origin lies in its middle.
  const svg = picture(64, 64, coin(), { x: -50, y: -50, width: 100, height: 100 });
  return sharp(Buffer.from(svg)).gif().toBuffer();
}
