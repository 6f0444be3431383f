import { type Action, ActionInterval, type Node } from '#engine';
import { throwAsync } from '../../core/errors';

/** Lets a node's sequence move another node. */
export class TargetedAction extends ActionInterval {
  private readonly stack = new Error().stack;
  private isReported = false;

  constructor(
    readonly _forcedTarget: Node,
    readonly _action: Action,
  ) {
    super(_action.getDuration());
    if (!_action.getDuration()) throwAsync('TargetedAction with ActionInstant performs twice!');
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._action.startWithTarget(this._forcedTarget);
  }

  override stop(): void {
    this._action.stop();
  }

  override update(progress: number): void {
    if (this._forcedTarget.running) this._action.update(this._computeEaseTime(progress));
    else if (!this.isReported) {
      this.isReported = true;
      throwAsync(`target is not running ${this.stack}`);
    }
  }
}
