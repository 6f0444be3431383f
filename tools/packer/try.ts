/** Packs the content and shows one bundle's atlas page: `npx tsx tools/packer/try.ts <bundle> [page.png]`. */
import { readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import type { Manifest } from '../../game/bundles/manifest';
import { cache, dist } from '../paths';
import { ContentError, packContent } from './index';

const [bundle = 'ui', target = join(tmpdir(), `${bundle}.png`)] = process.argv.slice(2);
const start = Date.now();
// Mistakes in the content are printed and the run goes on with whatever manifest the cache holds;
// any other error ends it.
await packContent().catch((error: unknown) => {
  if (!(error instanceof ContentError)) throw error;
  console.error(error.message);
});
console.log(`Packed in ${Date.now() - start} ms`);
const manifest = JSON.parse(readFileSync(join(cache, 'manifest.json'), 'utf8')) as Manifest;
const entry = manifest[bundle];
if (!entry) throw new Error(`No bundle "${bundle}". Known: ${Object.keys(manifest).join(', ')}`);
console.log(JSON.stringify(entry, null, 2));
const page = entry.urls?.png;
if (typeof page === 'string') {
  await sharp(join(dist, 'res/packed', bundle, 'high', page.slice(1)))
    .flatten({ background: '#7fb2c9' })
    .png()
    .toFile(target);
  console.log(`Its atlas page: ${target}`);
}
