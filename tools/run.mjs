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
  const isAsWanted = ([name, { version, optional }]) =>
    // The lock file lists the programs of all systems.
    !name || (present[name] ? present[name].version === version : optional);
  return Object.entries(wanted).every(isAsWanted) && Object.keys(present).every((name) => name in wanted);
}

if (!isInstalled()) {
  console.log('Installing the packages …');
  const failed = run('npm', ['ci', '--no-fund', '--no-audit']);
  if (failed) process.exit(failed);
}
process.exit(run(process.execPath, ['--import', 'tsx', `tools/${tool}.ts`, ...options]));
