import { existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';

const folder = fileURLToPath(new URL('../', import.meta.url));
const load = createRequire(`${folder}package.json`);

/** The word packages are installed in `tools/levels/` alone, and have no types: each reader says what it expects. */
export const packagePath = (path: string) => `${folder}node_modules/${path}`;
export const readText = (path: string) => readFileSync(packagePath(path), 'utf8');
export const readJson = <T>(path: string) => JSON.parse(readText(path)) as T;
export const loadPackage = <T>(name: string) => load(name) as T;

/** Dictionaries that npm lacks come as packages of Debian. */
export function readSystemFile(path: string, debianPackage: string): Buffer {
  const file = `/usr/share/${path}`;
  if (!existsSync(file)) throw new Error(`No ${file}: apt-get install ${debianPackage}`);
  return readFileSync(file);
}
