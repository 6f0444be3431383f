/*
 * Finds the program file of a Chrome or Chromium. `findChromium` only looks, while
 * `ensureChromium` may also install one, then looks again and throws if there is still none.
 */
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
const MAC = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

export function findChromium(): string | undefined {
  const set = process.env.CHROMIUM;
  // The variable goes before any search and is taken as it stands, without a look at the disk.
  if (set) return set;
  const folders = (process.env.PATH ?? '').split(delimiter);
  // The name weighs more than the folder: `chromium` in the last folder of the path wins over
  // `google-chrome` in the first.
  for (const name of NAMES) {
    for (const folder of folders) {
      const path = join(folder, name);
      if (existsSync(path)) return path;
    }
  }
  return existsSync(MAC) ? MAC : undefined;
}

/** Where the machine is ours to change (root on Debian, as in CI), a missing browser is installed. */
export function ensureChromium(): string {
  const found = findChromium();
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium …');
    spawnSync('apt-get', ['update'], { stdio: 'ignore' });
    spawnSync('apt-get', ['install', '-y', '--no-install-recommends', 'chromium'], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
    // `spawnSync` does not throw when a command fails, so this second search tells whether the
    // installation worked.
    const installed = findChromium();
    if (installed) return installed;
  }
  throw new Error(
    'No Chrome or Chromium found. Install one (Debian: apt install chromium), or name it: CHROMIUM=/path/to/chrome npm test',
  );
}
