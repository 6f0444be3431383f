import {
  type FrameHandle,
  NineSliceSprite,
  originalSizeOf,
  type Rect,
  renderState,
  type Size,
  Sprite,
  textureCache,
} from '#engine';
import { VirtualUrl } from '../bundles/VirtualUrl';
import { vandrel } from '../vandrel';

/** Which part of a nine-slice picture stretches: its middle third, or a strip of two pixels. */
export const Scale9Rect = { Default: 0, TwoPixelX: 1, TwoPixelY: 2, TwoPixelXY: 3 } as const;

/** A record places the strips, as fractions of the picture. */
export type Scale9Kind = (typeof Scale9Rect)[keyof typeof Scale9Rect] | { x?: number; y?: number };

const MIDDLE = 0.5;

/** The part that stretches, in pixels of the untrimmed picture. */
export function getScale9Rect(frame: FrameHandle, kind: Scale9Kind = Scale9Rect.Default): Rect {
  const picture = frame.getSpriteFrame();
  const { width, height } = picture ? originalSizeOf(picture) : { width: 0, height: 0 };
  const { TwoPixelX, TwoPixelY, TwoPixelXY } = Scale9Rect;
  const strips =
    typeof kind === 'object'
      ? kind
      : {
          x: kind === TwoPixelX || kind === TwoPixelXY ? MIDDLE : undefined,
          y: kind === TwoPixelY || kind === TwoPixelXY ? MIDDLE : undefined,
        };
  const [x, stretchX] = stretch(width, strips.x);
  const [y, stretchY] = stretch(height, strips.y);
  return { x, y, width: stretchX, height: stretchY };
}

function stretch(length: number, at?: number): [start: number, length: number] {
  if (at === undefined) return [Math.round(length / 3), Math.round(length / 3)];
  return [Math.round((length - 2) * at), 2];
}

export function createScale9Sprite(frame: FrameHandle, kind?: Scale9Kind): NineSliceSprite {
  return new NineSliceSprite(frame, getScale9Rect(frame, kind));
}

export function updateScale9Sprite(sprite: NineSliceSprite, frame: FrameHandle, kind?: Scale9Kind): void {
  sprite.setSpriteFrame(frame);
  sprite.setCapInsets(getScale9Rect(frame, kind));
}

/** Lists hold one value for each layout mode. */
export interface SpriteDescription {
  image: FrameHandle;
  /** Makes a nine-slice sprite. */
  scale9?: Scale9Kind | false;
  width?: number;
  height?: number;
  sizes?: readonly Size[];
  rotation?: number;
  rotations?: readonly number[];
  scale?: number;
}

export function createSprite(description?: SpriteDescription | FrameHandle): Sprite | NineSliceSprite {
  if (!description) return new Sprite();
  if (!('image' in description)) return new Sprite(description);
  const { image, scale9, sizes, rotations, scale = 1 } = description;
  if (scale9 === undefined || scale9 === false) {
    const sprite = new Sprite(image);
    sprite.setScale(scale);
    return sprite;
  }
  const { mode } = vandrel.resolution;
  const { width = 0, height = 0 } = sizes?.[mode] ?? description;
  const rotation = rotations?.[mode] ?? description.rotation;
  const sprite = createScale9Sprite(image, scale9);
  if (rotation) sprite.setRotation(rotation);
  // The size is meant as it is seen, after the turn.
  if (rotation) sprite.setContentSize(height, width);
  else sprite.setContentSize(width, height);
  return sprite;
}

export interface PatternSize {
  width?: number | 'auto';
  height?: number | 'auto';
}

/** A sprite that covers the area with copies of a picture, which must have a texture of its own. */
export function createPatternSprite(
  picture: FrameHandle | VirtualUrl | string,
  size: PatternSize = vandrel.resolution.getSceneSize(),
): Sprite {
  const source = picture instanceof VirtualUrl ? (picture.getUrl() as string) : picture;
  const sprite = new Sprite(typeof source === 'string' ? textureCache.addImage(source) : source);
  // The outermost pixels of a picture are half transparent.
  if (size.width === 'auto') size.width = sprite.width - 2;
  if (size.height === 'auto') size.height = sprite.height - 2;
  const { width = 0, height = 0 } = size as Partial<Size>;
  const texture = sprite.getTexture();
  if (renderState.type === 'webgl' && texture?.loaded) {
    texture.setAntiAlias(false);
    texture.setRepeat(true);
    sprite.setTextureRect({ x: 0, y: 0, width, height });
  } else if (width && height) sprite.setScale(width / sprite.width, height / sprite.height);
  sprite.setAlignment({ x: width / 2, y: height / 2 });
  return sprite;
}
