import { createHash } from 'node:crypto';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { global } from '../page/deployments/global';
import { ru } from '../page/deployments/ru';
import { type PageParts, renderPage } from '../page/html';
import { packContent } from './packer';
import { drawIcon, readPageFiles } from './pageFiles';
import { dist } from './paths';
import { buildScripts, PORTAL_SCRIPTS, SCRIPTS, type ScriptName } from './scripts';
import { listStartFiles } from './startFiles';
import { renderThirdPartyNotices } from './thirdParty';

/** `dist/` is exactly what the app's web view opens: two pages, their scripts, the packed resources. */
async function buildAll(): Promise<void> {
  const started = Date.now();
  await rm(dist, { recursive: true, force: true });
  await mkdir(dist, { recursive: true });
  // The manifest of the resources is compiled into the game script.
  const manifest = await packContent({ minify: true, namesSources: global.isDebug || ru.isDebug });
  const page = await readPageFiles();
  const buildTime = new Date(started).toISOString();
  const parts = { ...page, buildTime, startFiles: listStartFiles(manifest) };
  const appScripts = await writeScripts(SCRIPTS, page.version);
  for (const [file, deployment] of Object.entries({ 'index.html': global, 'ru.html': ru })) {
    const scripts = deployment.portal ? await writeScripts(PORTAL_SCRIPTS, page.version) : appScripts;
    await writeFile(dist + file, renderPage({ ...parts, scripts, deployment }));
  }
  await writeFile(`${dist}favicon.ico`, await drawIcon());
  await writeFile(`${dist}THIRD-PARTY.txt`, renderThirdPartyNotices());
  await writeFile(`${dist}version.json`, JSON.stringify({ version: page.version }));
  console.log(`dist/ is ready after ${((Date.now() - started) / 1000).toFixed(1)} s`);
}

async function writeScripts(
  entries: Record<ScriptName, string>,
  version: string,
): Promise<PageParts['scripts']> {
  const scripts = Object.entries(await buildScripts(entries, { minify: true }));
  const files = scripts.map(async ([name, text]) => {
    const hash = createHash('sha256').update(text).digest('hex').slice(0, 10);
    const file = `${name}-v${version}-${hash}.js`;
    await writeFile(dist + file, text);
    return [name, file];
  });
  return Object.fromEntries(await Promise.all(files));
}

await buildAll();
