import { easeSineIn, easeSineOut, type Node, ScaleTo, Sequence } from '#engine';

export const PULSE_SECONDS = 0.26;

/** A letter has landed. */
export function pulse(node: Node): void {
  const half = PULSE_SECONDS / 2;
  node.runAction(
    new Sequence(new ScaleTo(half, 1.2).easing(easeSineOut()), new ScaleTo(half, 1).easing(easeSineIn())),
  );
}
