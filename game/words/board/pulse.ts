import { DelayTime, easeSineIn, easeSineOut, type Node, ScaleTo, Sequence } from '#engine';

export const PULSE_SECONDS = 0.26;

/** A letter has landed, or cheers with the others. */
export function pulse(node: Node, delaySeconds = 0): void {
  const half = PULSE_SECONDS / 2;
  node.runAction(
    new Sequence(
      new DelayTime(delaySeconds),
      new ScaleTo(half, 1.2).easing(easeSineOut()),
      new ScaleTo(half, 1).easing(easeSineIn()),
    ),
  );
}
