/*
 * Plays a hop of 0.3 seconds on a node. `bounce` runs a row of stretches and a row of lifts side
 * by side: stretches are factors of the node's own scale, lifts are shares of `unit`, and the
 * table supplies the figures for each motion.
 */
import { type Action, MoveBy, type Node, ScaleTo, Sequence, Spawn } from '#engine';

type Stretch = readonly [seconds: number, across: number, up: number];
type Lift = readonly [seconds: number, way: number];

/** However it ends, the node is left as it was. */
function bounce(node: Node, stretches: readonly Stretch[], lifts: readonly Lift[], unit: number): Action {
  const { x, y, scaleX, scaleY } = node;
  const scaling = stretches.map(
    ([seconds, across, up]) => new ScaleTo(seconds, across * scaleX, up * scaleY),
  );
  const moves = lifts.map(([seconds, way]) => new MoveBy(seconds, 0, way * unit));
  const both = new Spawn(new Sequence(...scaling), new Sequence(...moves)).setFinalize(() => {
    node.setPosition(x, y);
    node.setScale(scaleX, scaleY);
  });
  return node.runAction(both);
}

/** What a tab does when it is selected. */
// biome-ignore format: a motion reads best on one line
export const TABS_ANIMATIONS = {
  // Moves the icon alone, so a tab without one does nothing here.
  base: ({ icon }: Node & { icon?: Node }) => icon && bounce(
    icon,
    [[0.12, 1.05, 1.15], [0.1, 1.08, 0.9], [0.08, 1, 1]],
    [[0.1, 0.1], [0.12, -0.14], [0.08, 0.04]],
    icon.height,
  ),
  // With the anchor in the middle the edge of greater y stands still: at a height of 240 and scale
  // 1 the unit is 120, so the first step stretches that edge out by 12 and moves it back by 12.
  // The durations of both rows must match for this.
  skellan: (button: Node) => bounce(
    button,
    [[0.12, 1, 1.1], [0.1, 1, 0.95], [0.08, 1, 1]],
    [[0.12, -0.1], [0.1, 0.15], [0.08, -0.05]],
    button.height * button.scaleY * button.anchorY,
  ),
  // The mirror of `skellan`: here the edge of lesser y stands still, 15.6 out and 15.6 back in the
  // same example.
  fandrake: (button: Node) => bounce(
    button,
    [[0.13, 1, 1.13], [0.09, 1, 0.95], [0.08, 1, 1]],
    [[0.13, 0.13], [0.09, -0.18], [0.08, 0.05]],
    button.height * button.scaleY * (1 - button.anchorY),
  ),
};
