/** The game as the browser tests of one run get it: packed and built once, whatever is edited meanwhile. */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Manifest } from '../game/bundles/manifest';
import { ensureChromium } from '../tools/chromium';
import type { BuiltGame } from '../tools/gameServer';
import { ContentError, packContent } from '../tools/packer';
import { buildScripts, SCRIPTS } from '../tools/scripts';

/** Names the file for the runner's workers. Each run has its own, so several can share a source tree. */
const VARIABLE = 'BUILT_GAME';

async function buildGame(folder: string): Promise<BuiltGame> {
  const file = join(folder, 'manifest.json');
  await packContent({ manifest: file }).catch((error: unknown) => {
    // What is sound has been packed; the rest fails the check of the content.
    if (!(error instanceof ContentError)) throw error;
    console.error(error.message);
  });
  const manifest = JSON.parse(await readFile(file, 'utf8')) as Manifest;
  // A source map is three quarters of a script, and no stack of a page goes through it.
  return { scripts: await buildScripts(SCRIPTS, { sourcemap: false, manifest }), manifest };
}

const makeFolder = () => mkdtemp(join(tmpdir(), 'quillery-'));
const remove = (folder: string) => rm(folder, { recursive: true, force: true });

/** The runner's global setup. Gives its teardown. */
export async function setup(): Promise<() => Promise<void>> {
  // Here, once: the workers would all install a missing one.
  process.env.CHROMIUM = ensureChromium();
  const folder = await makeFolder();
  const file = join(folder, 'game.json');
  await writeFile(file, JSON.stringify(await buildGame(folder)));
  process.env[VARIABLE] = file;
  return () => remove(folder);
}

/** The build of this run; outside the runner, a new one. */
export async function readBuiltGame(): Promise<BuiltGame> {
  const file = process.env[VARIABLE];
  if (file) return JSON.parse(await readFile(file, 'utf8')) as BuiltGame;
  const folder = await makeFolder();
  return buildGame(folder).finally(() => remove(folder));
}
