import type { Availability } from '../../core/config';
import { EventEmitter } from '../../core/EventEmitter';
import type { Timeout } from '../../core/Timeouts';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';

export interface Move {
  /** The name of the event that shows it. */
  type: string;
  algorithm?: MoveAlgorithm;
}

export interface MoveAlgorithm {
  /** The highest is asked first. */
  priority?: number;
  available?: Availability;
  findMove(): Move | undefined;
}

/** Looks for a move to point at while the player is idle. Raises the move's type with the move, and "hide". */
export class AvailableMove extends EventEmitter<Record<string, [move?: Move]>> {
  static readonly INACTIVE_HINT_TIMEOUT = 500;
  static readonly RETRY_HINT_TIMEOUT = 5000;
  /** The word game has none: finding a word is what its hints are for. */
  static readonly REGISTERED_ALGORITHMS: MoveAlgorithm[] = [];

  /** The reasons. */
  readonly paused = new Set<string>();
  move?: Move;
  private timeout?: Timeout;

  constructor() {
    super();
    const { focusManager, userStatus } = vandrel;
    AvailableMove.REGISTERED_ALGORITHMS.sort((a, b) => (b.priority ?? 0) - (a.priority ?? 0));
    focusManager.on('changeFocus', () =>
      focusManager.isFocused() ? this.pause('focus') : this.resume('focus'),
    );
    userStatus.on('active', () => this.restartInactiveHint());
  }

  pause(reason = 'default'): void {
    this.paused.add(reason);
    this.restartInactiveHint();
  }

  resume(reason = 'default'): void {
    this.paused.delete(reason);
    if (!this.isPaused()) this.restartInactiveHint();
  }

  isPaused(): boolean {
    return this.paused.size > 0;
  }

  /** At each change of the scene. */
  clear(): void {
    this.move = undefined;
    this.paused.clear();
    this.clearTimeout();
    this.purge();
  }

  onAfterResize(): void {
    this.restartInactiveHint();
  }

  restartInactiveHint(): void {
    const { tutorial, config, environment } = vandrel;
    this.clearTimeout();
    this.stopHint();
    const isTool = config.adminMode || environment.hasScene([Environment.SCENE_ATLAS_ANALYZER]);
    if (!this.isPaused() && !tutorial.isActive() && !isTool)
      this.searchAfter(AvailableMove.INACTIVE_HINT_TIMEOUT);
  }

  private searchAfter(delayMs: number): void {
    this.timeout = vandrel.timeouts.setTimeout(() => {
      const move = this.findMove();
      if (move) this.startHint(move);
      else this.searchAfter(AvailableMove.RETRY_HINT_TIMEOUT);
    }, delayMs);
  }

  findMove(): Move | undefined {
    for (const algorithm of AvailableMove.REGISTERED_ALGORITHMS) {
      const move = vandrel.user.checkAvailable(algorithm.available) && algorithm.findMove();
      if (move) return Object.assign(move, { algorithm });
    }
    return undefined;
  }

  startHint(move: Move): void {
    this.move = move;
    this.trigger(move.type, move);
  }

  stopHint(): void {
    if (!this.move) return;
    this.move = undefined;
    this.trigger('hide');
  }

  private clearTimeout(): void {
    vandrel.timeouts.clearTimeout(this.timeout);
    this.timeout = undefined;
  }
}
