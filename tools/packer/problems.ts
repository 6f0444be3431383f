import { root } from '../paths';

/** What is wrong with the content. One broken file must not hide the others, nor stop the rest from being packed. */
export class Problems {
  readonly list: string[] = [];

  add(file: string, what: string): void {
    this.list.push(`${file.startsWith(root) ? file.slice(root.length) : file}: ${what}`);
  }

  /** Runs one file's work; if it fails, the file is reported and its result left out. */
  async guard<T>(file: string, work: () => T | Promise<T>): Promise<T | undefined> {
    try {
      return await work();
    } catch (error) {
      this.add(file, error instanceof Error ? error.message : String(error));
      return undefined;
    }
  }
}

export class ContentError extends Error {
  constructor(readonly problems: readonly string[]) {
    super(
      `The content has ${problems.length} problem(s):\n${problems.map((line) => `  ${line}`).join('\n')}`,
    );
    this.name = 'ContentError';
  }
}
