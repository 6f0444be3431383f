import { ActionInterval, type Node } from '#engine';
import { throwAsync } from '../../core/errors';
import type { Spine } from '../Spine';

/**
 * Plays an animation of a skeleton, faster or slower if a duration is wanted. The skeleton says when it is over; in a
 * sequence the duration is only the action's share of the time.
 */
export class SpineAction extends ActionInterval {
  _completed = false;
  _savedTimeScale?: number;
  private readonly isMissing: boolean;

  constructor(
    readonly _spine: Spine,
    readonly _animation: string,
    readonly _desiredDuration?: number,
    readonly _callback?: () => void,
  ) {
    const animation = _spine.getAnimationData(_animation);
    super(_desiredDuration ?? animation?.duration ?? 0);
    this.isMissing = !animation;
    if (!animation) throwAsync(`no animation '${_animation}' for json '${_spine.jsonName}'`);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._completed = false;
    if (this.isMissing) return;
    const { _spine: spine, _desiredDuration: wanted } = this;
    spine.setAnimation(0, this._animation, false);
    if (wanted && wanted !== spine.getTimeLeft()) {
      this._savedTimeScale = spine.getTimeScale();
      spine.setTimeScale(spine.getAnimationDuration(this._animation)! / wanted);
    }
    spine.setCompleteListener(() => this.complete());
  }

  private complete(): void {
    if (this._completed) return;
    this._completed = true;
    if (!this.isMissing) this._spine.setCompleteListener();
    if (this._savedTimeScale !== undefined) this._spine.setTimeScale(this._savedTimeScale);
    this._savedTimeScale = undefined;
    this._callback?.();
  }

  override update(progress: number): void {
    // No skeleton will call, and whoever waits for the end shall not wait for ever.
    if (this.isMissing && progress >= 1) this.complete();
  }

  override isDone(): boolean {
    return this._completed;
  }

  override _autoFinalize(): void {
    this.complete();
  }
}
