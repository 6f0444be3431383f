import { Node, type Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { rangeArray } from '../../core/lists';
import { createPatternSprite } from '../../ui/images';
import { vandrel } from '../../vandrel';

interface ParallaxOptions {
  /** One when absent. */
  layers?: number;
  /** For each layer, as a share of the pages' speed. */
  speed: readonly number[];
  zIndex: readonly number[];
}

/** Pictures behind the pages that move slower than these. One that the content lacks is left out. */
export class PagesViewParallax {
  readonly parallaxBackgrounds: ParallaxBackground[] = [];

  constructor(container: Node, { layers = 1, speed, zIndex }: ParallaxOptions) {
    for (const layer of rangeArray(0, layers - 1)) {
      const picture = bundles.main?.urls[`episodes_bg_jpg_${layer}`];
      if (!picture) continue;
      const background = new ParallaxBackground(container, picture.getUrl() as string, speed[layer]!);
      container.addChild(background, zIndex[layer]);
      this.parallaxBackgrounds.push(background);
    }
  }

  updateScale(): void {
    for (const background of this.parallaxBackgrounds) background.updateScale();
  }
}

/** Two copies of one picture, of which the second covers what the first leaves open. */
class ParallaxBackground extends Node {
  private readonly frames: readonly Sprite[];
  private screen = vandrel.resolution.getBgRect();

  constructor(
    private readonly container: Node,
    picture: string,
    private readonly ratio: number,
  ) {
    super();
    this.frames = [0, 1].map(() => createPatternSprite(picture, vandrel.resolution.getBgSize()));
    for (const frame of this.frames) this.addChild(frame);
  }

  override onEnter(): void {
    super.onEnter();
    this.scheduleUpdate();
  }

  updateScale(): void {
    this.screen = vandrel.resolution.getBgRect();
    const { width, height } = this.screen;
    for (const frame of this.frames) frame.setScale(Math.max(width / frame.width, height / frame.height));
  }

  override update(): void {
    const { container, ratio, frames } = this;
    const { y, width, height } = this.screen;
    const scrolled = -container.x * ratio;
    const first = Math.floor(scrolled / width) * width;
    // The view of the pages stands higher than the screen begins.
    this.setPosition(-container.x * (1 - ratio), y - container.parent!.y);
    for (let index = 0; index < frames.length; index++) {
      const left = first + index * width;
      frames[index]!.setPosition(left + width / 2, height / 2);
      frames[index]!.setVisible(left < scrolled + width);
    }
  }
}
