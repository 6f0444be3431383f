import { build } from 'esbuild';
import { expect, test } from 'vitest';
import { PORTAL_SCRIPTS, SCRIPTS, scriptOptions } from './scripts';

/** Folders of what the app never needs. */
const ELSEWHERE = /\/(portals|variants)\//;

async function listPortalFiles(entry: string): Promise<string[]> {
  // The manifest of the resources is there only after they were packed.
  const options = { ...scriptOptions(entry, true), plugins: [], external: ['#*'] };
  const { metafile } = await build({ ...options, metafile: true });
  return Object.keys(metafile.inputs).filter((file) => ELSEWHERE.test(file));
}

test.each(['game', 'connector'] as const)(
  "only a portal's %s script holds the code for portals",
  async (name) => {
    expect(await listPortalFiles(SCRIPTS[name])).toEqual([]);
    expect(await listPortalFiles(PORTAL_SCRIPTS[name])).not.toEqual([]);
  },
);
