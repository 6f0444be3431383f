import {
  closeSync,
  existsSync,
  ftruncateSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  writeSync,
} from 'node:fs';
import { dirname } from 'node:path';
import type { Store } from '../Store';

/** So many outdated lines are worth a rewrite at the next start. */
const SPARE_LINES = 1000;
/** So much is worth one at once. */
const MOST_APPENDED = 100_000_000;
const LINE_END = '\n'.charCodeAt(0);

/**
 * A map that outlives the process: one line of JSON for each change, the last one of a key counts, and one
 * without a value deletes it. A change is in the file before `set` returns. Without a file it lives in memory.
 */
export class FileStore<T> implements Store<T> {
  private readonly values = new Map<string, T>();
  private descriptor?: number;
  /** About how many bytes came since the last rewrite. */
  private appended = 0;

  constructor(private readonly file?: string) {
    if (!file) return;
    mkdirSync(dirname(file), { recursive: true });
    const bytes = existsSync(file) ? readFileSync(file) : Buffer.alloc(0);
    this.appended = bytes.length;
    let lines = 0;
    let start = 0;
    // Line by line: half a gigabyte fits into no text.
    for (let end = bytes.indexOf(LINE_END); end >= 0; end = bytes.indexOf(LINE_END, start)) {
      const [key, value] = JSON.parse(bytes.toString('utf8', start, end)) as [string, T?];
      if (value === undefined) this.values.delete(key);
      else this.values.set(key, value);
      start = end + 1;
      lines++;
    }
    // A process that was killed while it wrote leaves a last line without its end.
    const isTorn = start < bytes.length;
    if (isTorn || lines > this.values.size + SPARE_LINES) this.rewrite(file);
    this.descriptor = openSync(file, 'a');
  }

  get(key: string): T | undefined {
    return this.values.get(key);
  }

  set(key: string, value: T): void {
    // First the file: a value that could not be written must not be answered as saved.
    this.append([key, value]);
    this.values.set(key, value);
    this.tidy();
  }

  delete(key: string): void {
    this.append([key]);
    this.values.delete(key);
  }

  /** Oldest key first. */
  list(): [key: string, value: T][] {
    return [...this.values];
  }

  clear(): void {
    if (this.descriptor !== undefined) ftruncateSync(this.descriptor);
    this.values.clear();
  }

  close(): void {
    if (this.descriptor !== undefined) closeSync(this.descriptor);
  }

  private append(change: [key: string, value?: T]): void {
    if (this.descriptor === undefined) return;
    const line = `${JSON.stringify(change)}\n`;
    writeAll(this.descriptor, line);
    this.appended += line.length;
  }

  private tidy(): void {
    if (this.appended < MOST_APPENDED) return;
    this.appended = 0;
    this.rewrite(this.file!);
    this.close();
    this.descriptor = openSync(this.file!, 'a');
  }

  /** Beside the old file, which stays whole until the new one has taken its name. */
  private rewrite(file: string): void {
    const fresh = `${file}.new`;
    const descriptor = openSync(fresh, 'w');
    for (const entry of this.values) writeAll(descriptor, `${JSON.stringify(entry)}\n`);
    closeSync(descriptor);
    renameSync(fresh, file);
  }
}

function writeAll(descriptor: number, text: string): void {
  const bytes = Buffer.from(text);
  for (let done = 0; done < bytes.length; ) done += writeSync(descriptor, bytes, done);
}
