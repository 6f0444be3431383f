import { Node, type Point, type Size, type Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { rangeArray } from '../../core/lists';
import { createPatternSprite } from '../../ui/images';
import { HORIZONTAL } from '../../ui/layout/fitting';
import { vandrel } from '../../vandrel';

/** In units, or as long as the screen. */
export type Extent = number | 'scene';

export interface ParallaxOptions {
  /** One when absent. */
  layers?: number;
  /** For each layer, as a share of the pages' speed. */
  speed: readonly number[];
  zIndex: readonly number[];
  width: Extent;
  height: Extent;
  /** Length of one tile of a picture that repeats: a layer then ends with a whole one. */
  patternSize?: number;
}

/** Pictures behind the pages that move slower than these. One that the content lacks is left out. */
export class PagesViewParallax {
  readonly parallaxBackgrounds: ParallaxBackground[] = [];

  constructor(
    container: Node,
    private readonly options: ParallaxOptions,
    readonly direction = HORIZONTAL,
  ) {
    const { layers = 1, speed, zIndex } = options;
    for (const layer of rangeArray(0, layers - 1)) {
      const picture = bundles.main?.urls[`episodes_bg_jpg_${layer}`];
      if (!picture) continue;
      const background = new ParallaxBackground(
        container,
        picture.getUrl() as string,
        speed[layer]!,
        direction,
      );
      container.addChild(background, zIndex[layer]);
      this.parallaxBackgrounds.push(background);
    }
    this.updateScale();
  }

  updateScale(): void {
    const size = this.calcLayerSize();
    for (const background of this.parallaxBackgrounds) background.resize(size);
  }

  private calcLayerSize(): Size {
    const { width, height, patternSize } = this.options;
    const size = fitExtents(width, height);
    if (!patternSize) return size;
    const along = this.direction === HORIZONTAL ? 'width' : 'height';
    return { ...size, [along]: Math.ceil(size[along] / patternSize) * patternSize };
  }
}

export function fitExtents(width: Extent, height: Extent): Size {
  const screen = vandrel.resolution.getBgSize();
  return {
    width: width === 'scene' ? screen.width : width,
    height: height === 'scene' ? screen.height : height,
  };
}

/** Two copies of one picture, of which the second covers what the first leaves open. */
class ParallaxBackground extends Node {
  readonly frame1: ParallaxFrame;
  readonly frame2: ParallaxFrame;
  private screen = vandrel.resolution.getBgRect();

  constructor(
    private readonly container: Node,
    picture: string,
    private readonly ratio: number,
    private readonly direction: number,
  ) {
    super();
    this.frame1 = new ParallaxFrame(picture, direction);
    this.frame2 = new ParallaxFrame(picture, direction);
    this.addChild(this.frame1);
    this.addChild(this.frame2);
  }

  override onEnter(): void {
    super.onEnter();
    this.scheduleUpdate();
  }

  resize(size: Size): void {
    this.screen = vandrel.resolution.getBgRect();
    this.frame1.resize(size);
    this.frame2.resize(size);
    this.frame2.offset = { x: size.width, y: size.height };
  }

  override update(): void {
    const { container, ratio, screen } = this;
    const isHorizontal = this.direction === HORIZONTAL;
    const way = isHorizontal ? container.x : container.y;
    const behind = -way * (1 - ratio);
    // The view of the pages stands higher than the screen begins.
    const bottom = screen.y - container.parent!.y;
    this.setPosition(isHorizontal ? behind : 0, isHorizontal ? bottom : bottom + behind);
    this.frame1.follow(-way * ratio, screen);
    this.frame2.follow(-way * ratio, screen);
  }
}

/** A node as big as the layer, filled with the layer's picture. */
class ParallaxFrame extends Node {
  frame?: Sprite;
  /** From the place of the first copy. */
  offset: Point = { x: 0, y: 0 };

  constructor(
    private readonly picture: string,
    private readonly direction: number,
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
  }

  resize(size: Size): void {
    const screen = vandrel.resolution.getBgSize();
    this.setContentSize(size.width, size.height);
    this.frame?.removeFromParent();
    this.frame = createPatternSprite(this.picture, { ...size });
    const { width, height } = this.frame;
    this.frame.setScale(Math.max(screen.width / width, screen.height / height));
    this.addChild(this.frame);
  }

  /** Whole lengths ahead with the strip, so that the screen is never without a picture. */
  follow(scrolled: number, screen: Size): void {
    const isHorizontal = this.direction === HORIZONTAL;
    const length = isHorizontal ? this.width : this.height;
    const start =
      Math.floor(scrolled / length) * length + (isHorizontal ? this.offset.x : this.offset.y) - scrolled;
    const middle = start + scrolled + length / 2;
    if (isHorizontal) this.setPosition(middle, this.height / 2);
    else this.setPosition(this.width / 2, middle);
    this.setVisible(start + length >= 0 && start <= (isHorizontal ? screen.width : screen.height));
  }
}
