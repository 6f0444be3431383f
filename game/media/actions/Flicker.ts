import type { ShaderProgram } from '#engine';
import { vandrel } from '../../vandrel';
import { ShadedAction } from './ShadedAction';

/** Brightens a sprite by red, green and blue from 0 to 1; reversed, it comes back from there. */
export class Flicker extends ShadedAction {
  constructor(
    duration: number,
    readonly _color: readonly number[],
    readonly _reverse = false,
  ) {
    super(duration);
  }

  protected findProgram(): ShaderProgram | undefined {
    return vandrel.Shaders.getProgram(vandrel.Shaders.FLICKER_SHADER_KEY);
  }

  override update(progress: number): void {
    const eased = this._computeEaseTime(progress);
    this._shader?.setUniform('sineTime', this._reverse ? 1 - eased : eased);
    this._shader?.setUniform('flickColor', this._color);
  }
}
