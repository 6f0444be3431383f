import { shorterWay } from '../scene/geometry';
import type { Node } from '../scene/Node';
import { ActionInterval } from './ActionInterval';

export class ScaleTo extends ActionInterval {
  protected startX = 1;
  protected startY = 1;
  protected endX: number;
  protected endY: number;

  constructor(duration: number, scaleX: number, scaleY = scaleX) {
    super(duration);
    this.endX = scaleX;
    this.endY = scaleY;
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.startX = target.scaleX;
    this.startY = target.scaleY;
  }

  override update(progress: number): void {
    const { target } = this;
    if (!target) return;
    const eased = this._computeEaseTime(progress);
    target.scaleX = mix(this.startX, this.endX, eased);
    target.scaleY = mix(this.startY, this.endY, eased);
  }
}

export class ScaleBy extends ScaleTo {
  constructor(
    duration: number,
    private readonly factorX: number,
    private readonly factorY = factorX,
  ) {
    super(duration, factorX, factorY);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.endX = this.startX * this.factorX;
    this.endY = this.startY * this.factorY;
  }
}

export class FadeTo extends ActionInterval {
  private start = 0;

  constructor(
    duration: number,
    private readonly end: number,
  ) {
    super(duration);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.start = target.opacity;
  }

  override update(progress: number): void {
    if (this.target) this.target.opacity = mix(this.start, this.end, this._computeEaseTime(progress));
  }
}

export class FadeIn extends FadeTo {
  constructor(duration: number) {
    super(duration, 255);
  }
}

export class FadeOut extends FadeTo {
  constructor(duration: number) {
    super(duration, 0);
  }
}

export class TintTo extends ActionInterval {
  private readonly start = { r: 255, g: 255, b: 255 };
  private readonly end: { r: number; g: number; b: number };
  private readonly shown = { r: 0, g: 0, b: 0 };

  constructor(duration: number, r: number, g: number, b: number) {
    super(duration);
    this.end = { r, g, b };
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    const { r, g, b } = target.color;
    this.start.r = r;
    this.start.g = g;
    this.start.b = b;
  }

  override update(progress: number): void {
    const { start, end, shown } = this;
    const eased = this._computeEaseTime(progress);
    shown.r = mix(start.r, end.r, eased);
    shown.g = mix(start.g, end.g, eased);
    shown.b = mix(start.b, end.b, eased);
    this.target?.setColor(shown);
  }
}

export class RotateBy extends ActionInterval {
  protected startX = 0;
  protected startY = 0;
  protected deltaX: number;
  protected deltaY: number;

  constructor(duration: number, degreesX: number, degreesY = degreesX) {
    super(duration);
    this.deltaX = degreesX;
    this.deltaY = degreesY;
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.startX = target.rotationX;
    this.startY = target.rotationY;
  }

  override update(progress: number): void {
    const { target } = this;
    if (!target) return;
    const eased = this._computeEaseTime(progress);
    target.rotationX = this.startX + this.deltaX * eased;
    target.rotationY = this.startY + this.deltaY * eased;
  }
}

/** Turns the shorter way round. */
export class RotateTo extends RotateBy {
  constructor(
    duration: number,
    private readonly endX: number,
    private readonly endY = endX,
  ) {
    super(duration, 0);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.deltaX = shorterWay(this.endX - this.startX);
    this.deltaY = shorterWay(this.endY - this.startY);
    // Starting from a full turn away lets the node end on the asked angle itself.
    this.startX = this.endX - this.deltaX;
    this.startY = this.endY - this.deltaY;
  }
}

function mix(from: number, to: number, share: number): number {
  // Exact at the end, where from + (to - from) may be off by a rounding error.
  return share === 1 ? to : from + (to - from) * share;
}
