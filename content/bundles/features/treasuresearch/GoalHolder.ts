/*
 * Shows one item of the stage, as a tinted silhouette while it is still to be caught and in its
 * own colours afterwards. `collect` takes the fish out of the field, flies it here and, on
 * landing, swaps it for a fresh one through `showCaught`; `showSilhouette` goes the other way for
 * a new stage. Both states are built by `mount`, so silhouette and fish lie in exactly the same
 * place.
 */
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
import { locateMiddle, type Spine, type TreasureKey, vandrel } from '#game';
import { STYLE } from './measures';
import { after, call, createFish, frames, put } from './parts';

/** Scale of a cell on a photograph. */
const REDUCTION = 0.55;
const PICTURE_Y = 72;
/** Side of a holder without a photograph. */
const BARE_SIDE = 50;
const TURN_SECONDS = 0.2;
const FLIGHT_SECONDS = 0.7;

/** A photograph of one item: its silhouette until it is caught. */
export class GoalHolder extends Sprite {
  goalCollected = false;
  /** Once it is caught. */
  item?: Spine;
  /** The silhouette. */
  private glow?: Spine;

  constructor(private readonly key: TreasureKey) {
    const photograph = STYLE.photographs?.[key];
    super(photograph ? frames()[photograph] : undefined);
    if (!photograph) this.setContentSize(BARE_SIDE, BARE_SIDE);
  }

  /**
   * The place is in the holder's own units, so the fish inherits the holder's scale and turn.
   * Without photographs it sits in the middle of the bare square, at 25, 25.
   */
  private mount(fish: Spine): Spine {
    const { scale, rotation } = STYLE.goalBlock.holders[this.key];
    fish.setScale(scale * REDUCTION);
    fish.setRotation(rotation);
    return put(this, fish, { x: this.width / 2, y: STYLE.photographs ? PICTURE_Y : this.height / 2 });
  }

  showCaught(): void {
    this.item = this.mount(createFish(this.key, 'still'));
    this.goalCollected = true;
  }

  showSilhouette(isInstant: boolean): void {
    // The old fish fades on its own while `item` is already cleared; the silhouette waits 1.2
    // seconds, well past that fade of 0.3.
    this.item?.runAction(new Sequence(new FadeOut(0.3), new RemoveSelf()));
    this.item = undefined;
    this.goalCollected = false;
    const { color, opacity } = STYLE.fishShadow.photo;
    this.glow = this.mount(createFish(this.key, 'still'));
    this.glow.setColor(color);
    this.glow.setOpacity(isInstant ? opacity : 0);
    if (!isInstant) this.glow.runAction(after(1.2, new FadeTo(0.3, opacity)));
  }

  /** The fish leaps out of the field, over `layer` and by way of the point `over` in it. */
  collect(fish: Spine, layer: Node, over: Point, done: () => void): void {
    const { effects } = vandrel;
    const { scale, rotation } = STYLE.goalBlock.holders[this.key];
    fish.replaceParentSamePlace(layer, { keepScale: true });
    fish.setAnimation(0, 'found');
    effects.fire('feature.treasuresearch.found', this);
    // In `layer` the fish no longer inherits anything from the holder, so the holder's scale and
    // rotation are worked into the targets. It then matches the mounted fish that replaces it.
    const flight = new Spawn(
      new ScaleTo(FLIGHT_SECONDS, scale * REDUCTION * this.scaleX).easing(easeIn(2)),
      new RotateTo(FLIGHT_SECONDS, rotation + this.rotation),
      new BezierTo(FLIGHT_SECONDS, [fish.getPosition(), over, locateMiddle(this, layer)]),
    );
    const land = () => {
      this.showCaught();
      this.runAction(new Sequence(new ScaleTo(0.1, this.scaleX * 1.2), new ScaleTo(0.16, this.scaleX)));
      effects.fire('feature.treasuresearch.target', this);
      done();
    };
    // The silhouette is gone after 0.2 + 0.5 + 0.2 = 0.9 seconds, just when the turn of 0.2 and
    // the flight of 0.7 end.
    this.glow?.runAction(after(TURN_SECONDS + 0.5, new FadeOut(0.2), new RemoveSelf()));
    fish.runAction(new Sequence(new RotateTo(TURN_SECONDS, 0), flight, call(land), new RemoveSelf()));
  }
}
