const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

const toMinute = (time: number) => Math.floor(time / MINUTE_MS);

/** Spends an hourly limit of requests so that it lasts: the less is left, the fewer go out in ten minutes. */
export class RateLimitTransport {
  /** Requests by the number of their minute. */
  readonly data = new Map<number, number>();
  private readonly limit: number;

  constructor({ limit = 1000 } = {}) {
    this.limit = limit;
  }

  onRequest(count = 1): void {
    const minute = toMinute(Date.now());
    this.data.set(minute, (this.data.get(minute) ?? 0) + count);
  }

  /** The portal has counted more than this page, which is not its only one. */
  onRateLimit(): void {
    this.onRequest(Math.round(this.limit / 10));
  }

  countRequests(since = 0): number {
    let sum = 0;
    for (const [minute, count] of this.data) if (minute >= toMinute(since)) sum += count;
    return sum;
  }

  canMakeRequests(count = 1): boolean {
    this.shrink();
    const total = this.countRequests();
    if (count + total > this.limit) return false;
    const budget = (this.limit / 60) * 10 * toBudgetFactor(total / this.limit);
    return this.countRequests(Date.now() - 10 * MINUTE_MS) < budget;
  }

  shrink(): void {
    const oldest = toMinute(Date.now() - HOUR_MS);
    for (const minute of this.data.keys()) if (minute < oldest) this.data.delete(minute);
  }
}

function toBudgetFactor(usedShare: number): number {
  if (usedShare > 0.75) return 0.25;
  if (usedShare > 0.5) return 0.5;
  return usedShare < 0.25 ? 2 : 1;
}
