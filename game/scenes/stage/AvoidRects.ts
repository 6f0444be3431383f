import { color, DrawNode } from '#engine';
import type { SceneComponent } from './SceneComponent';

const LINE_WIDTH = 3;
const LINE = color(255, 0, 0);
const FILL = color(255, 0, 0, 40);

/** For who lays out a screen: what the placed things of the scene keep clear of, now. */
export class AvoidRects extends DrawNode {
  constructor(private readonly scene: SceneComponent) {
    super();
    this.scheduleUpdate();
  }

  override update(): void {
    this.clear();
    for (const node of Object.values(this.scene.node.avoidNodes!)) {
      if (!node.isDisplayed()) continue;
      const { x, y, width, height } = node.getGlobalBoundingBox();
      const from = this.convertToNodeSpace({ x, y });
      this.drawRect(from, { x: from.x + width, y: from.y + height }, FILL, LINE_WIDTH, LINE);
    }
  }
}
