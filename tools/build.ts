/*
 * Builds one deployment into dist/ and then fills a second folder, distServer, with the remote
 * tables and the product pictures. The content is packed first, because its manifest goes into the
 * list of start files as well. The scripts follow, because the page must name them by file names
 * that hold a hash of their text. A step that fails rejects the await at the end, so no later step
 * runs.
 */
import { createHash } from 'node:crypto';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import sharp from 'sharp';
import { PRODUCT_PICTURES } from '../connector/core/settings';
import { builtInProducts, listEntries } from '../connector/payments/tables/products';
import { productPicture } from '../content/kit/productPicture';
import type { Deployment } from '../page/deployments/Deployment';
import { global } from '../page/deployments/global';
import { ru } from '../page/deployments/ru';
import { type PageParts, renderPage } from '../page/html';
import { remoteFiles } from '../page/remoteFiles';
import { describeServers } from './describeServers';
import { packContent } from './packer';
import { drawIcon, readPageFiles } from './pageFiles';
import { dist, distServer } from './paths';
import { buildScripts, PORTAL_SCRIPTS, SCRIPTS, type ScriptName } from './scripts';
import { listStartFiles } from './startFiles';
import { renderThirdPartyNotices } from './thirdParty';

/** `npm run build` makes the first, `npm run build ru` another. */
const DEPLOYMENTS: Record<string, Deployment> = { global, ru };

/** `dist/` is exactly what the app's web view opens: a page, its scripts, the packed resources. */
async function buildAll(name: string): Promise<void> {
  const deployment = DEPLOYMENTS[name];
  // Checked before dist/ is removed, so a mistyped name leaves the last build in place.
  if (!deployment) throw new Error(`No deployment "${name}". Known: ${Object.keys(DEPLOYMENTS).join(', ')}`);
  const started = Date.now();
  // Script names change with their content, so those of earlier builds would pile up here. With
  // `force`, a first build passes too, when there is no folder yet.
  await rm(dist, { recursive: true, force: true });
  await mkdir(dist, { recursive: true });
  // The manifest of the resources is compiled into the game script.
  const { isDebug = false, portal } = deployment;
  // Both options follow one flag: a deployment that does not set isDebug is packed for players,
  // without the names of sources.
  const manifest = await packContent({ minify: true, namesSources: isDebug, forPlayers: !isDebug });
  const page = await readPageFiles();
  const buildTime = new Date(started).toISOString();
  const scripts = await writeScripts(portal ? PORTAL_SCRIPTS : SCRIPTS, page.version);
  const startFiles = listStartFiles(manifest);
  await writeFile(`${dist}index.html`, renderPage({ ...page, buildTime, startFiles, scripts, deployment }));
  await writeFile(`${dist}favicon.ico`, await drawIcon());
  await writeFile(`${dist}THIRD-PARTY.txt`, renderThirdPartyNotices());
  await writeFile(`${dist}version.json`, JSON.stringify({ version: page.version }));
  await writeRemoteFiles();
  await writeProductPictures();
  console.log(`dist/ is ready after ${((Date.now() - started) / 1000).toFixed(1)} s`);
  // Only printed: a warning does not fail the build, whose files are all written by now.
  const warning = describeServers(deployment);
  if (warning) console.log(`${warning}. See page/deployments/${name}.ts`);
}

async function writeScripts(
  entries: Record<ScriptName, string>,
  version: string,
): Promise<PageParts['scripts']> {
  const scripts = Object.entries(await buildScripts(entries, { minify: true }));
  const files = scripts.map(async ([name, text]) => {
    // Changed text gives another file name, so a browser cannot take a cached older script for the
    // new one. A script "main" of version 2.1 whose digest begins with 0a1b2c3d4e becomes
    // main-v2.1-0a1b2c3d4e.js.
    const hash = createHash('sha256').update(text).digest('hex').slice(0, 10);
    const file = `${name}-v${version}-${hash}.js`;
    await writeFile(dist + file, text);
    return [name, file];
  });
  return Object.fromEntries(await Promise.all(files));
}

async function writeRemoteFiles(): Promise<void> {
  await rm(distServer, { recursive: true, force: true });
  for (const [path, table] of Object.entries(remoteFiles)) {
    // A path may hold folders of its own, and writeFile does not make them.
    await mkdir(dirname(distServer + path), { recursive: true });
    await writeFile(distServer + path, `${JSON.stringify(table, null, 2)}\n`);
  }
}

async function writeProductPictures(): Promise<void> {
  const folder = `${distServer}products/`;
  // Without `recursive` this fails when the parent is missing or the folder is already there. So
  // writeRemoteFiles, which empties and refills distServer, has to run first.
  await mkdir(folder);
  for (const [, { image = '' }] of listEntries(builtInProducts)) {
    const name = image.slice(PRODUCT_PICTURES.length);
    // sharp chooses the format by the extension of the file, so the name in the product table also
    // decides how the picture is encoded.
    await sharp(Buffer.from(productPicture(name))).toFile(folder + name);
  }
}

await buildAll(process.argv[2] ?? 'global');
