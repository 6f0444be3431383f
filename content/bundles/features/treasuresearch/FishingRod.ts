import {
  easeBackOut,
  easeSineInOut,
  JumpTo,
  Node,
  type Point,
  RemoveSelf,
  RepeatForever,
  RotateTo,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { UI, vandrel } from '#game';
import { type Measures, ROD_BOX, STYLE } from './measures';
import { after, call, frames, put } from './parts';
import { Tool } from './tools';

const THROW_SECONDS = 0.3;
const EMPTY_SECONDS = 0.7;
/** In the picture of the rod. */
const TIP = { x: 12, y: 208 };
const FLOAT_SCALE = 0.5;
const LINE_LENGTH = 52;
/** From the middle of the float up to its eye. */
const EYE = 45;

/** The rod with its line, and how many casts are left. Its floats fly over the view. */
export class FishingRod extends Tool {
  readonly miningTool: Node;
  readonly reachSeconds = THROW_SECONDS;
  private readonly rod = new Sprite(frames().fishing_rod);
  private readonly line = new Sprite(frames().fishing_line);
  private readonly hanging = new Sprite(frames().float);
  private readonly lean: number;
  /** 1 where a turn clockwise lifts the rod. */
  private readonly lift: number;
  /** The float of the latest cast, and how far its eye is above its middle. */
  private cast?: { float: Node; eye: number };
  private seconds = 0;

  constructor({ rod: style, amount }: Measures) {
    super();
    const { rod, line, plate } = this;
    this.lift = style.isMirrored ? -1 : 1;
    this.lean = this.lift * style.lean;
    // One node, so that a force can keep all of it bright.
    const [width, height] = [200 * style.scale, 215 * style.scale];
    this.miningTool = put(this, UI.createBox(width, height), {
      x: style.x - (this.lift * width) / 2.4,
      y: style.y + height / 3,
    });
    const tackle = put(this.miningTool, new Node(), {
      x: width / 2 - this.miningTool.x,
      y: height / 2 - this.miningTool.y,
    });
    line.setAnchorPoint(0, 0.5);
    line.setScale(1, 0.7);
    tackle.addChild(line);
    rod.setAnchorPoint(-ROD_BOX.x / ROD_BOX.width, 0);
    rod.setScale(this.lift * style.scale, style.scale);
    rod.setRotation(this.lean);
    put(tackle, rod, style);
    this.hanging.setScale(FLOAT_SCALE * style.scale);
    tackle.addChild(this.hanging);
    put(tackle, plate, amount);
    const icon = put(plate, new Sprite(frames().float), { x: 30, y: 36 });
    icon.setScale(0.52);
    icon.setRotation(20);
    put(plate, this.amountText, { x: 86, y: 33 });
    this.rest();
    this.follow(0);
    this.schedule((seconds: number) => this.follow(seconds));
  }

  /** A new cast need not wait for the last: its float stays in the water without a line. */
  throwAt(place: Point, scale: number, hasItem: boolean): void {
    const { rod, hanging, lean, lift } = this;
    const { effects } = vandrel;
    effects.fire('feature.treasuresearch.open', this);
    const float = put(this, new Sprite(frames().float), hanging);
    float.setScale(hanging.scaleY);
    const landing = { x: place.x, y: place.y + 14 * scale };
    const flight = new Spawn(new JumpTo(THROW_SECONDS, landing, 110, 1), new ScaleTo(THROW_SECONDS, scale));
    const bite = hasItem ? [effects.fireAction('feature.treasuresearch.peck')] : [];
    const wait = hasItem ? STYLE.fishing.peckDelay : EMPTY_SECONDS;
    // The cell has a float of its own from the landing on.
    float.runAction(
      new Sequence(
        flight,
        call(() => float.setVisible(false)),
        after(wait, ...bite, new RemoveSelf()),
      ),
    );
    this.cast = { float, eye: EYE * scale };
    hanging.setVisible(false);

    const turn = (seconds: number, by: number) => new RotateTo(seconds, lean + lift * by);
    const nibbles = hasItem ? [-10, -18, -9, -20, -8, -22, -26] : [-8];
    rod.stopAllActions();
    rod.runAction(
      new Sequence([
        turn(0.08, 22),
        turn(THROW_SECONDS - 0.08, -14),
        ...nibbles.map((by) => turn(wait / nibbles.length, by)),
        call(() => this.reelIn()),
        turn(0.12, 18),
        turn(0.3, 0).easing(easeBackOut()),
        call(() => this.rest()),
      ]),
    );
  }

  private reelIn(): void {
    this.cast = undefined;
    this.hanging.setVisible(true);
  }

  private rest(): void {
    const sway = (by: number) => new RotateTo(1.2, this.lean + by).easing(easeSineInOut());
    this.rod.runAction(new RepeatForever(new Sequence(sway(1.5), sway(-1.5))));
  }

  /** Draws the line from the tip to the float. */
  private follow(seconds: number): void {
    const { rod, hanging, line, cast } = this;
    this.seconds += seconds;
    const { a, b, c, d, tx, ty } = rod.getNodeToParentTransform();
    const x = a * TIP.x + c * TIP.y + tx;
    const y = b * TIP.x + d * TIP.y + ty;
    const eye = EYE * hanging.scaleY;
    hanging.setPosition(x + 4 * Math.sin(2.6 * this.seconds), y - LINE_LENGTH * rod.scaleY - eye);
    const float = cast?.float ?? hanging;
    const dx = float.x - x;
    const dy = float.y + (cast?.eye ?? eye) - y;
    line.setPosition(x, y);
    line.setScale(Math.hypot(dx, dy) / line.width, line.scaleY);
    line.setRotation((-Math.atan2(dy, dx) * 180) / Math.PI);
  }
}
