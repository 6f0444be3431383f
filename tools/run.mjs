// Every npm script starts here, in plain JavaScript: a fresh clone has nothing but Node.js yet.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const [tool, ...options] = process.argv.slice(2);

function run(command, args) {
  const { status, error } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    // Pictures are drawn on Node's worker threads, of which there are four whatever the machine has.
    env: { UV_THREADPOOL_SIZE: String(availableParallelism()), ...process.env },
  });
  if (error) console.error(error.message);
  return status ?? 1;
}

/** npm writes this file last, so an install that was cut short is done again. */
function isInstalled() {
  const done = `${root}node_modules/.package-lock.json`;
  if (!existsSync(done)) return false;
  const wanted = JSON.parse(readFileSync(`${root}package-lock.json`, 'utf8')).packages;
  const present = JSON.parse(readFileSync(done, 'utf8')).packages;
  return Object.entries(present).every(([name, { version }]) => wanted[name]?.version === version);
}

if (!isInstalled()) {
  console.log('Installing the packages …');
  const failed = run('npm', ['ci', '--no-fund', '--no-audit']);
  if (failed) process.exit(failed);
}
process.exit(run(process.execPath, ['--import', 'tsx', `tools/${tool}.ts`, ...options]));
