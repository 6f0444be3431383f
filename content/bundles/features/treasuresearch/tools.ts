import { MoveBy, Node, type Point, RotateTo, ScaleTo, Sequence, Sprite } from '#engine';
import { UI, vandrel } from '#game';
import { type Measures, STYLE } from './measures';
import { after, fonts, frames, middleOf, put } from './parts';

/** What opens the cells, with the number of uses that are left. It covers the whole view. */
export abstract class Tool extends Node {
  /** Around the tool and its amount. */
  abstract readonly miningTool: Node;
  /** Until the tool has reached a cell. */
  abstract readonly reachSeconds: number;
  protected readonly plate = new Sprite(frames().amount_bg);
  protected readonly amountText = UI.generateOnlyText('', fonts().TREASURE_SEARCH_TEXT!);

  abstract throwAt(place: Point, scale: number, hasItem: boolean): void;

  setAmount(amount: number): void {
    const { amountText, plate } = this;
    amountText.setString(String(amount));
    amountText.setScale(Math.min(1, 64 / amountText.width));
    if (!this.running) return;
    plate.stopAllActions();
    plate.runAction(new Sequence(new ScaleTo(0.08, 1.15), new ScaleTo(0.18, 1)));
  }

  /** Before the chest of a stage opens. A rod stays. */
  leave(): void {}

  /** To the next field. */
  comeBack(): void {}

  refuse(): void {
    this.plate.runAction(new Sequence([-9, 8, -5, 3, 0].map((angle) => new RotateTo(0.06, angle))));
  }
}

/** For a bundle without a rod: a picture above the amount. */
export class StillTool extends Tool {
  readonly miningTool: Node;
  readonly reachSeconds = 0;

  constructor({ amount }: Measures) {
    super();
    const { plate } = this;
    const picture = new Sprite(frames().lawnmower);
    const box = UI.createBox(Math.max(picture.width, plate.width), picture.height + plate.height);
    this.miningTool = put(this, box, { x: amount.x, y: amount.y + picture.height / 2 });
    put(box, picture, { x: box.width / 2, y: plate.height + picture.height / 2 });
    put(box, plate, { x: box.width / 2, y: plate.height / 2 });
    put(plate, this.amountText, middleOf(plate));
  }

  throwAt(): void {
    vandrel.effects.fire('feature.treasuresearch.open', this);
    vandrel.effects.fire('tsearch.open', this);
  }

  override leave(): void {
    this.drive(STYLE.garden.toolDelay, -1);
  }

  override comeBack(): void {
    this.drive(0.2, 1);
  }

  private drive(delay: number, direction: -1 | 1): void {
    this.miningTool.runAction(
      after(delay, new MoveBy(0.5, { x: direction * STYLE.garden.toolDistance, y: 0 })),
    );
  }
}
