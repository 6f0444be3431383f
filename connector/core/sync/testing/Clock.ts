interface Entry {
  at: number;
  run: () => void;
}

/** Time that passes only when something happens. */
export class Clock {
  now = 0;
  /** The next one last. */
  private readonly entries: Entry[] = [];

  after(ms: number, run: () => void): void {
    const at = this.now + ms;
    let index = this.entries.length;
    while (index > 0 && this.entries[index - 1]!.at <= at) index--;
    this.entries.splice(index, 0, { at, run });
  }

  runFor(ms: number): void {
    const end = this.now + ms;
    for (let next = this.entries.at(-1); next && next.at <= end; next = this.entries.at(-1)) {
      this.entries.pop();
      this.now = next.at;
      next.run();
    }
    this.now = end;
  }
}
