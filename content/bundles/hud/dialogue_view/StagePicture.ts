/*
 * Builds a framed picture from a bundle and places it beside the speaker, with three bubbles
 * leading to the head. create chooses between a still image and a skeleton. placeImage needs the
 * node to have a parent and the speaker to have its size and showPosition; it can be called again
 * after each resize.
 */
import { Node, Sprite } from '#engine';
import { bundles, forMode, Spine, UI } from '#game';
import type { DialoguePerson } from './DialoguePerson';
import { STYLE } from './dialogueStyle';

/** From the picture to the head. */
const BUBBLES = [
  { at: 0.25, scale: 1 },
  { at: 0.55, scale: 0.4 },
  { at: 0.7, scale: 0.25 },
];
const HEAD_SHARE = 0.85;
const ANIMATION = 'animation';

/** What the speaker thinks of: a framed picture, and a trail of bubbles to it. */
export class StagePicture extends Node {
  readonly frame = UI.createScale9Sprite(
    bundles.dialogue_view!.frames.dialogue_image_bg_png!,
    UI.Scale9Rect.TwoPixelXY,
  );
  readonly bubbleItems = BUBBLES.map(() => new Sprite(bundles.dialogue_view!.frames.dialogue_bubble_png));

  /** Undefined for a key that names neither a picture nor a skeleton of the bundle. */
  static create(bundleName: string | undefined, key: string): StagePicture | undefined {
    const bundle = bundles[bundleName ?? ''];
    // A still picture wins if the bundle also has a skeleton under the same key.
    if (bundle?.frames[key]) return new StagePicture(new Sprite(bundle.frames[key]));
    if (!bundle?.jsons[key]) return undefined;
    const skeleton = new Spine(bundle.jsons[key]);
    skeleton.setAnchorPoint(0.5, 0.5);
    skeleton.setAnimation(0, ANIMATION, false);
    return new StagePicture(skeleton);
  }

  private constructor(readonly imageNode: Node) {
    super();
    this.name = 'stagePicture';
    this.frame.setAnchorPoint(0.5, 0.5);
    this.frame.addChild(imageNode);
    // The frame is added last and so is drawn over a bubble that touches it.
    for (const node of [...this.bubbleItems, this.frame]) this.addChild(node);
  }

  /** Once it is in the layout. The speaker may still be on the way in. */
  placeImage(speaker: DialoguePerson, panel: Node): void {
    const { frame, imageNode } = this;
    const { padding, distance, lift, gap, arc } = STYLE.image;
    const [width, height] = [forMode(STYLE.image.width), forMode(STYLE.image.height)];
    frame.setContentSize(width, height);
    UI.fitToBox(imageNode, { width: width - 2 * padding, height: height - 2 * padding });
    imageNode.setPosition(width / 2, height / 2);

    const screen = this.parent!;
    const { side } = speaker;
    const scale = speaker.fullScale.y;
    // Valid because showPosition counts within content, which rests at the origin of this panel,
    // even while content is still moving.
    const feet = this.convertToNodeSpace(panel.convertToWorldSpace(speaker.showPosition));
    const away = Math.max((speaker.width * scale) / 2 + gap, distance) + width / 2;
    // The frame's middle may not cross that of the screen. For a left speaker 400 wide at scale 1
    // and a frame of 600, away is 300 + 300 = 600; feet at 305 would give 905, but a screen 1600
    // wide holds it at 800.
    const x = (side > 0 ? Math.min : Math.max)(feet.x + side * away, screen.width / 2);
    const y = Math.min(feet.y + speaker.height * scale + lift, screen.height - height / 2 - gap);
    frame.setPosition(x, y);

    const start = { x: x - side * (width / 2 + gap), y };
    const end = { x: feet.x, y: feet.y + HEAD_SHARE * speaker.height * scale };
    for (const [index, { at, scale: size }] of BUBBLES.entries()) {
      // A quadratic curve from frame to head, with its control point half way and raised by bend.
      // At 0.25 an arc of 120 lifts the bubble by 2 * 0.75 * 0.25 * 120 = 45.
      const along = (from: number, to: number, bend: number) =>
        (1 - at) ** 2 * from + 2 * (1 - at) * at * ((from + to) / 2 + bend) + at ** 2 * to;
      this.bubbleItems[index]!.setPosition(along(start.x, end.x, 0), along(start.y, end.y, arc));
      this.bubbleItems[index]!.setScale(size);
    }
  }
}
