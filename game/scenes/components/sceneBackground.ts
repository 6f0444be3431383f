import {
  type AlignmentRule,
  type FrameHandle,
  NineSliceSprite,
  type Node,
  type Point,
  type Size,
  Sprite,
  textureCache,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { rectGetCenter } from '../../core/geometry';
import { createLoop } from '../../media/animations/skeletons';
import type { Spine } from '../../media/Spine';
import { createPatternSprite, createScale9Sprite, Scale9Rect } from '../../ui/images';
import { createBox, HORIZONTAL } from '../../ui/layout/fitting';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { CENTER } from './alignments';

/** What lies behind a scene. One source of the picture is given; the first of them counts. */
export interface SceneStyling {
  /** Bundle of the files named here. */
  bundle?: string;
  /** A picture that is repeated over the whole scene. */
  patternId?: string;
  /** A picture that is repeated from left to right. */
  horizontalPattern?: FrameHandle;
  scale9?: FrameHandle;
  /** A skeleton that moves by itself and is never placed or scaled. */
  movableAnimation?: VirtualJson;
  backgroundId?: string;
  /** A skeleton in the middle of the picture. */
  animation?: VirtualJson;
  skin?: string;
  /** Otherwise the picture covers the screen. */
  scale?: number;
  /** The part of the picture that must cover it. */
  size?: Size;
  position?: AlignmentRule;
  /** The largest share of the picture's height that is cut off at its top. Without it, top and bottom lose the same. */
  topCut?: number;
}

/** Rounding may leave that much of nothing at an edge. */
const HAIR = 2;

export class SceneBackground {
  private readonly spine?: Spine;

  private constructor(
    readonly node: Node & { originalPosition?: AlignmentRule },
    private readonly styling: SceneStyling,
  ) {
    if (!styling.animation) return;
    this.spine = createLoop(styling.animation);
    if (styling.skin) this.spine.setSkin(styling.skin);
    node.addChild(this.spine);
  }

  static create(styling: SceneStyling): SceneBackground | undefined {
    const picture = createPicture(styling);
    return picture && new SceneBackground(picture, styling);
  }

  updateScale(): void {
    const { node, styling } = this;
    if (styling.movableAnimation) return;
    const screen = vandrel.resolution.getBgSize();
    if (node instanceof NineSliceSprite) node.setContentSize(screen);
    else if (typeof styling.scale === 'number') node.setScale(styling.scale);
    else {
      const { width, height } = styling.size ?? node.getContentSize();
      node.stopAllActions();
      node.setScale(Math.max((screen.width + HAIR) / width, (screen.height + HAIR) / height));
    }
    this.spine?.setAlignment(CENTER);
  }

  updatePosition(): void {
    const { node, styling } = this;
    if (styling.movableAnimation) return;
    if (styling.position) node.originalPosition = styling.position;
    node.setAlignment(styling.position ?? this.findPlace());
  }

  private findPlace(): Point {
    const screen = vandrel.resolution.getBgRect();
    const { x, y } = rectGetCenter(screen);
    const height = this.node.height * this.node.scaleY;
    const { topCut = 1 } = this.styling;
    return { x, y: y - Math.max(0, (height - screen.height) / 2 - topCut * height) };
  }
}

function createPicture(styling: SceneStyling): Node | undefined {
  const { bundle = '', patternId, horizontalPattern, scale9, movableAnimation, backgroundId } = styling;
  const addressOf = (id: string) => bundles[bundle]!.urls[id]!.getUrl() as string;
  if (patternId) return createPattern(addressOf(patternId));
  if (horizontalPattern) return createRow(horizontalPattern);
  if (scale9) return createScale9Sprite(scale9, Scale9Rect.TwoPixelXY);
  if (movableAnimation) return createLoop(movableAnimation);
  return backgroundId ? new Sprite(textureCache.addImage(addressOf(backgroundId))) : undefined;
}

function createPattern(address: string): Node {
  const { width, height } = vandrel.resolution.getSceneSize();
  const size = { width, height: height + HAIR };
  const node = createBox(size);
  node.addChild(createPatternSprite(address, size));
  return node;
}

function createRow(frame: FrameHandle): Node {
  const first = new Sprite(frame);
  const count = Math.max(2, Math.ceil(vandrel.resolution.getSceneSize().width / first.width));
  const others = Array.from({ length: count - 1 }, () => new Sprite(frame));
  return new Layout([first, ...others], { direction: HORIZONTAL });
}
