import { readFile } from 'node:fs/promises';
import type { PageParts } from '../page/html';
import { root } from './paths';

export async function readPageFiles(): Promise<Pick<PageParts, 'version' | 'style' | 'loadingPicture'>> {
  const [style, loadingPicture, manifest] = await Promise.all(
    ['page/style.css', 'page/loading.svg', 'package.json'].map((file) => readFile(root + file, 'utf8')),
  );
  return {
    version: (JSON.parse(manifest!) as { version: string }).version,
    style: style!.replace(/\/\*.*?\*\//gs, '').replace(/\s+/g, ' '),
    loadingPicture: loadingPicture!,
  };
}
