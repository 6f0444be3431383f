import { createHash } from 'node:crypto';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { build } from 'esbuild';
import { global } from '../page/deployments/global';
import { ru } from '../page/deployments/ru';
import { type PageParts, renderPage } from '../page/html';
import { packContent } from './packer';
import { drawIcon, readPageFiles } from './pageFiles';
import { dist } from './paths';
import { PORTAL_SCRIPTS, SCRIPTS, type ScriptName, scriptOptions } from './scripts';
import { listStartFiles } from './startFiles';
import { renderThirdPartyNotices } from './thirdParty';

/** `dist/` is exactly what the app's web view opens: two pages, three scripts, the packed resources. */
async function buildAll(): Promise<void> {
  const started = Date.now();
  await rm(dist, { recursive: true, force: true });
  await mkdir(dist, { recursive: true });
  // The manifest of the resources is compiled into the game script.
  const manifest = await packContent({ minify: true });
  const page = await readPageFiles();
  const parts = { ...page, startFiles: listStartFiles(manifest) };
  const appScripts = await buildScripts(SCRIPTS, page.version);
  for (const [file, deployment] of Object.entries({ 'index.html': global, 'ru.html': ru })) {
    const scripts = deployment.portal ? await buildScripts(PORTAL_SCRIPTS, page.version) : appScripts;
    await writeFile(dist + file, renderPage({ ...parts, scripts, deployment }));
  }
  await writeFile(`${dist}favicon.ico`, await drawIcon());
  await writeFile(`${dist}THIRD-PARTY.txt`, renderThirdPartyNotices());
  await writeFile(`${dist}version.json`, JSON.stringify({ version: page.version }));
  console.log(`dist/ is ready after ${((Date.now() - started) / 1000).toFixed(1)} s`);
}

async function buildScripts(
  entries: Record<ScriptName, string>,
  version: string,
): Promise<PageParts['scripts']> {
  const files = Object.entries(entries).map(async ([name, entry]) => [
    name,
    await buildScript(name, entry, version),
  ]);
  return Object.fromEntries(await Promise.all(files));
}

async function buildScript(name: string, entry: string, version: string): Promise<string> {
  const { outputFiles } = await build({ ...scriptOptions(entry, true), write: false });
  const { contents } = outputFiles![0]!;
  const hash = createHash('sha256').update(contents).digest('hex').slice(0, 10);
  const file = `${name}-v${version}-${hash}.js`;
  await writeFile(dist + file, contents);
  return file;
}

await buildAll();
