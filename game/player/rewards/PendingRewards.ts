import { vandrel } from '../../vandrel';

interface Origin {
  amount: number;
  time: number;
  screen?: string;
  location?: string;
  focus: string | false;
}

/**
 * What the player has received but not yet seen arrive. A counter shows the balance without it, so that it does not
 * run ahead of the icons that are still flying.
 */
export class PendingRewards {
  static readonly MAX_ORIGINS = 5;

  readonly pending: Record<string, number> = {};
  /** How often a type was released: flights from before a release have nothing left to show. */
  readonly releases: Record<string, number> = {};
  /** For error reports. */
  readonly origins: Record<string, Origin[]> = {};

  /** Gives what is to run when the icons have landed; it works once. */
  add(type: string, amount: number, onRelease?: () => void): () => void {
    const generation = this.releases[type] ?? 0;
    const origin = createOrigin(amount);
    const origins = [...(this.origins[type] ?? []), origin];
    this.origins[type] = origins.slice(-PendingRewards.MAX_ORIGINS);
    this.pending[type] = this.get(type) + amount;
    let hasLanded = false;
    return () => {
      if (hasLanded || generation !== (this.releases[type] ?? 0)) return;
      hasLanded = true;
      this.pending[type] = this.get(type) - amount;
      this.origins[type] = (this.origins[type] ?? []).filter((other) => other !== origin);
      if (this.pending[type] <= 0) this.forget(type);
      onRelease?.();
    };
  }

  /** The whole balance is shown at once, because the player has spent of it. */
  release(type: string): void {
    if (!this.get(type)) return;
    this.forget(type);
    this.releases[type] = (this.releases[type] ?? 0) + 1;
  }

  get(type: string): number {
    return this.pending[type] ?? 0;
  }

  describe(): string {
    const released = Object.keys(this.releases).filter((type) => !this.get(type));
    const parts = [...Object.keys(this.pending), ...released].map((type) => this.describeType(type));
    return parts.join(' | ') || 'pending=0';
  }

  private describeType(type: string): string {
    const parts = [`${type}: pending=${this.get(type)}`];
    if (this.releases[type]) parts.push(`releases=${this.releases[type]}`);
    const origins = this.origins[type];
    if (origins?.length) parts.push(`(${origins.map(describeOrigin).join(', ')})`);
    return parts.join(' ');
  }

  private forget(type: string): void {
    delete this.pending[type];
    delete this.origins[type];
  }
}

function createOrigin(amount: number): Origin {
  const { environment, focusManager } = vandrel;
  return {
    amount,
    time: Date.now(),
    screen: environment.getScreen(),
    location: environment.locationId,
    focus: focusManager.getFocus(),
  };
}

function describeOrigin({ amount, time, screen, location, focus }: Origin): string {
  const parts = [`reward=${amount}`, `age=${Math.round((Date.now() - time) / 1000)}s`];
  if (screen) parts.push(`screen=${screen}`);
  if (location) parts.push(`location=${location}`);
  if (focus && focus !== screen) parts.push(`focus=${focus}`);
  return parts.join(' ');
}

export const pendingRewards = new PendingRewards();
