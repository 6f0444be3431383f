/** Above this a step comes from the notches of a wheel, below it from a touchpad. */
const NOTCH = 50;
const MAX_STEP = 0.1;
const BOUNCE_MS = 150;
const MAX_BOUNCES = 4;

/** Turns steps of the wheel into steps of the zoom. Worn wheels jump back a notch now and then; that is left out. */
export class WheelZoom {
  mouseScrollSign = 0;
  mouseScrollTime = 0;
  mouseScrollBounces = 0;

  /** Nothing for a step that does not count. */
  step(scrollY: number): number | undefined {
    const sign = Math.sign(scrollY);
    const isNotch = Math.abs(scrollY) >= NOTCH;
    if (isNotch && this.isBounce(sign)) return undefined;
    const zoom = scrollY * (isNotch ? 0.0015 : 0.01);
    return Math.abs(zoom) > MAX_STEP ? MAX_STEP * sign : zoom;
  }

  private isBounce(sign: number): boolean {
    const now = Date.now();
    const isQuick = now - this.mouseScrollTime < BOUNCE_MS;
    this.mouseScrollTime = now;
    const isReversed = this.mouseScrollSign !== 0 && sign !== this.mouseScrollSign;
    if (isReversed && isQuick && this.mouseScrollBounces < MAX_BOUNCES) {
      this.mouseScrollBounces++;
      return true;
    }
    this.mouseScrollSign = sign;
    this.mouseScrollBounces = 0;
    return false;
  }
}
