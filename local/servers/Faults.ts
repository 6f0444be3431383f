/** What goes wrong with a request. */
export type Fault = {
  /** Beginning of the paths that it hits; all when absent. */
  path?: string;
  /** How many requests it hits; 1 when absent. */
  times?: number;
} & (
  | { kind: 'fail'; status: number; body?: string }
  /** Does nothing, and answers as if it had. */
  | { kind: 'lie'; body: string }
  /** The connection ends without an answer; `done` when the server had done its work by then. */
  | { kind: 'cut'; done?: boolean }
  /** Nothing happens for so long. Whoever has gone by then gets nothing done. */
  | { kind: 'stall'; ms: number }
);

/** Faults wait for their requests, in the order in which they were added. */
export class Faults {
  private readonly waiting: { fault: Fault; left: number }[] = [];

  add(fault: Fault): void {
    this.waiting.push({ fault, left: fault.times ?? 1 });
  }

  clear(): void {
    this.waiting.length = 0;
  }

  describe(): string[] {
    return this.waiting.map(({ fault, left }) => `${fault.kind} on ${fault.path ?? ''}…, ${left} to go`);
  }

  take(path: string): Fault | undefined {
    const index = this.waiting.findIndex(({ fault }) => path.startsWith(fault.path ?? ''));
    if (index < 0) return undefined;
    const entry = this.waiting[index]!;
    if (--entry.left === 0) this.waiting.splice(index, 1);
    return entry.fault;
  }
}
