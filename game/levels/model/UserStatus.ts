import { EventEmitter } from '../../core/EventEmitter';
import type { Timeout } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';

const INACTIVE_MS = {
  inactive_extra_short: 3000,
  inactive_very_short: 10000,
  inactive_short: 20000,
  inactive_long: 60000,
};

type Inactivity = keyof typeof INACTIVE_MS;

/** Raises "active" when the player does something, and the others again and again while nothing happens. */
export class UserStatus extends EventEmitter<Record<'active' | Inactivity, []>> {
  private timeouts: Timeout[] = [];

  /** Each scene that has loaded begins anew. */
  initTimeouts(): void {
    this.destructor();
    if (vandrel.environment.isSceneWithPreview()) return;
    this.timeouts = Object.entries(INACTIVE_MS).map(([event, ms]) =>
      vandrel.timeouts.setInterval(() => this.trigger(event as Inactivity), ms),
    );
  }

  reportUserAction(): void {
    this.trigger('active');
    if (this.timeouts.length) this.initTimeouts();
  }

  destructor(): void {
    for (const timeout of this.timeouts) vandrel.timeouts.clearInterval(timeout);
    this.timeouts = [];
  }
}
