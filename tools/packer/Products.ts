import { createHash, randomUUID } from 'node:crypto';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { mkdir, readFile, rename, rm, utimes, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/** Tests move `Date` to other days, and the files stay in this one. */
const readMachineClock = () => performance.timeOrigin + performance.now();

export function hashOf(...parts: (string | Uint8Array)[]): string {
  const hash = createHash('sha256');
  for (const part of parts) hash.update(part).update('\0');
  return hash.digest('hex');
}

/** Two tools may run at once and a browser may read meanwhile: a file is either old or whole. */
export async function writeWhole(path: string, bytes: string | Uint8Array): Promise<void> {
  const half = `${path}.${randomUUID()}`;
  await mkdir(dirname(path), { recursive: true });
  await writeFile(half, bytes);
  await rename(half, path);
}

/** The files that the packer gives to the page, and what it remembers of the dear ones. */
export class Products {
  private readonly used = new Set<string>();

  constructor(
    private readonly out: string,
    private readonly memory: string,
  ) {}

  /** Writes a file under the name that its content gives it, and returns that name. */
  async write(folder: string, extension: string, bytes: string | Uint8Array): Promise<string> {
    const name = `${hashOf(bytes).slice(0, 10)}.${extension}`;
    const path = join(this.out, folder, name);
    if (!this.used.has(path) && !(await this.use(path))) await writeWhole(path, bytes);
    return name;
  }

  /** For files whose folder says what they were made from. */
  async writeAs(name: string, bytes: string): Promise<void> {
    const path = join(this.out, name);
    if (!(await this.use(path))) await writeWhole(path, bytes);
  }

  /** `make` is run once for each `key`, which must tell apart everything that the result depends on. */
  async remember(key: string, make: () => Promise<Buffer>): Promise<Buffer> {
    const path = join(this.memory, key);
    if (await this.use(path)) return readFile(path);
    const bytes = await make();
    await writeWhole(path, bytes);
    return bytes;
  }

  /**
   * Whether the file is there. What is used counts as new: the pack of a release sweeps the same folders, and may not
   * take the files of a page that runs beside it.
   */
  private use(path: string): Promise<boolean> {
    this.used.add(path);
    const seconds = readMachineClock() / 1000;
    return utimes(path, seconds, seconds).then(
      () => true,
      () => false,
    );
  }

  /** A page that was opened before the last change may still ask for the files of its time. */
  async sweep(): Promise<void> {
    await Promise.all([this.sweepFolder(this.out, HOUR_MS), this.sweepFolder(this.memory, DAY_MS)]);
  }

  private async sweepFolder(folder: string, age: number): Promise<void> {
    if (!existsSync(folder)) return;
    const names = readdirSync(folder, { recursive: true, encoding: 'utf8' });
    const old = names.map((name) => join(folder, name)).filter((path) => !this.used.has(path));
    for (const path of old) {
      const about = statSync(path, { throwIfNoEntry: false });
      if (about?.isFile() && readMachineClock() - about.mtimeMs > age) await rm(path, { force: true });
    }
  }
}
