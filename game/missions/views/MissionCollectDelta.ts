/*
 * Shows a rising number for collected mission points, in the node that `getMovingNode` gives.
 * `showOver` only works out a world point from a node and hands it to `show`.
 */
import { type Node, type Point, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { getMovingNode } from '../../media/runningScene';
import { FONTS } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';
import { Mission } from '../model/Mission';
import type { MissionType } from '../model/MissionConfig';

/** The "+1" with a mission's icon that rises where its points were collected. */
export const MissionCollectDelta = {
  /** `point` is in the world's space. */
  show(type: MissionType, amount: number, point: Point): void {
    const layer = getMovingNode();
    // With no such node there is nothing to rise in, and the delta is dropped silently.
    if (!layer) return;
    const icon = Mission.getCollectIcon(type);
    vandrel.aims.showDelta(amount, layer, {
      ...layer.convertToNodeSpace(point),
      type: `mission${type}`,
      icon: icon && new Sprite(icon),
      font: FONTS.SCENE_ANIMATE_DELTA_TEXT,
      bg: bundles.game?.frames.delta_bg_png,
    });
  },

  // Starts from the middle of the node's top edge: a node of 100 by 60 gives (50, 60) in its own
  // space. A node without a parent shows nothing.
  showOver(type: MissionType, amount: number, node: Node): void {
    if (!node.parent) return;
    MissionCollectDelta.show(type, amount, node.convertToWorldSpace({ x: node.width / 2, y: node.height }));
  },
};
