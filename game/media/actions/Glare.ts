import type { ShaderProgram } from '#engine';
import { vandrel } from '../../vandrel';
import { ShadedAction } from './ShadedAction';

export interface GlareOptions {
  /** Sideways for each unit up. */
  slope?: number;
  /** 0.6 of the sprite's height when absent. */
  width?: number;
  /** Red, green, blue and strength, from 0 to 1. */
  color?: readonly number[];
}

/** A band of light that sweeps over a sprite from left to right. */
export class Glare extends ShadedAction {
  readonly _slope: number;
  readonly _width?: number;
  readonly _color: readonly number[];
  private readonly center = [0, 0];

  constructor(duration: number, { slope = 0.5, width, color = [1, 1, 1, 0.45] }: GlareOptions = {}) {
    super(duration);
    this._slope = slope;
    this._width = width;
    this._color = color;
  }

  protected findProgram(): ShaderProgram | undefined {
    return vandrel.Shaders.getGlareProgram();
  }

  override update(progress: number): void {
    const { _shader: shader, target, center } = this;
    if (!shader || !target) return;
    const box = target.getGlobalBoundingBox();
    const width = this._width ?? 0.6 * box.height;
    const reach = width + (box.height * this._slope) / 2;
    center[0] = box.x - reach + (box.width + 2 * reach) * this._computeEaseTime(progress);
    center[1] = box.y + box.height / 2;
    shader.setUniform('u_center', center);
    shader.setUniform('u_width', width);
    shader.setUniform('u_slope', this._slope);
    shader.setUniform('u_color', this._color);
  }
}
