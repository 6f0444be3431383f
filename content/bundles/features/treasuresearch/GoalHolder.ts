import {
  BezierTo,
  easeIn,
  FadeOut,
  FadeTo,
  type Node,
  type Point,
  RemoveSelf,
  RotateTo,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { type Spine, type TreasureKey, vandrel } from '#game';
import { after, call, createFish, frames, locate, put } from './parts';

const LOOKS = {
  g: { frame: 'color_bg_foto_1x1', scale: 0.86, rotation: 0 },
  h: { frame: 'color_bg_foto_2x1', scale: 0.48, rotation: 0 },
  j: { frame: 'color_bg_foto_2x2', scale: 0.49, rotation: 0 },
  k: { frame: 'color_bg_foto_3x2', scale: 0.31, rotation: -90 },
} as const;
/** Of a cell on a photograph. */
const REDUCTION = 0.55;
const PLACE = { x: 58, y: 72 };
const SILHOUETTE = { color: { r: 30, g: 35, b: 40 }, opacity: 170 };
const FLIGHT_SECONDS = 0.7;

/** A photograph of one item: its silhouette until it is caught. */
export class GoalHolder extends Sprite {
  goalCollected = false;
  item?: Spine;

  constructor(private readonly key: TreasureKey) {
    super(frames()[LOOKS[key].frame]);
  }

  private mount(fish: Spine): Spine {
    const { scale, rotation } = LOOKS[this.key];
    fish.setScale(scale * REDUCTION);
    fish.setRotation(rotation);
    return put(this, fish, PLACE);
  }

  showCaught(): void {
    this.item = this.mount(createFish(this.key, 'still'));
    this.goalCollected = true;
  }

  showSilhouette(isInstant: boolean): void {
    this.item?.runAction(new Sequence(new FadeOut(0.3), new RemoveSelf()));
    this.goalCollected = false;
    this.item = this.mount(createFish(this.key, 'still'));
    this.item.setColor(SILHOUETTE.color);
    this.item.setOpacity(isInstant ? SILHOUETTE.opacity : 0);
    if (!isInstant) this.item.runAction(after(1.2, new FadeTo(0.3, SILHOUETTE.opacity)));
  }

  /** The fish leaps out of the field, over `layer` and by way of the point `over` in it. */
  collect(fish: Spine, layer: Node, over: Point, done: () => void): void {
    const { effects } = vandrel;
    const { scale, rotation } = LOOKS[this.key];
    fish.replaceParentSamePlace(layer, { keepScale: true });
    fish.setVisible(true);
    fish.setAnimation(0, 'found');
    effects.fire('feature.treasuresearch.found', this);
    const flight = new Spawn(
      new ScaleTo(FLIGHT_SECONDS, scale * REDUCTION * this.scaleX).easing(easeIn(2)),
      new RotateTo(FLIGHT_SECONDS, rotation + this.rotation),
      new BezierTo(FLIGHT_SECONDS, [fish.getPosition(), over, locate(this, layer)]),
    );
    const land = () => {
      this.item?.removeFromParent();
      this.showCaught();
      this.runAction(new Sequence(new ScaleTo(0.1, this.scaleX * 1.2), new ScaleTo(0.16, this.scaleX)));
      effects.fire('feature.treasuresearch.target', this);
      done();
    };
    fish.runAction(new Sequence(new RotateTo(0.2, 0), flight, call(land), new RemoveSelf()));
  }
}
