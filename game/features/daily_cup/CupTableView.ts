import { CallFunc, easeBackIn, easeBackOut, Node, ScaleTo, Sequence } from '#engine';
import { vandrel } from '../../vandrel';
import type { Cup } from './Cup';

interface CupTableOptions {
  scaleDuration?: number;
  scaleEasing?: ReturnType<typeof easeBackIn>;
}

/** Keeps a cup's table up to date, and swaps it for a new one when the next cup begins. */
export class CupTableView extends Node {
  /** Start of the cup that the table was built for. */
  private start!: number;
  /** Layout that the table was built for. */
  private mode!: number;
  private isReplacing = false;

  constructor(
    private readonly cup: Cup,
    private readonly createTable: () => Node,
    private readonly options: CupTableOptions = {},
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.build();
    cup.on('update', () => this.onCupUpdate(), this);
    // A row keeps the name and the picture that it was built with.
    vandrel.settings.on('changedAvatar', () => this.build(), this);
    vandrel.settings.on('changedNickname', () => this.build(), this);
  }

  /** Builds it anew for another layout, and tells whether it had to. */
  turn(): boolean {
    if (this.mode === vandrel.resolution.mode) return false;
    this.build();
    return true;
  }

  private build(): void {
    this.removeAllChildren();
    this.mode = vandrel.resolution.mode;
    this.start = this.cup.start;
    this.cup.table.updateAll(true);
    const table = this.createTable();
    this.setContentSize(table.getContentSize());
    table.setAnchorPoint(0.5, 0.5);
    table.setPosition(this.width / 2, this.height / 2);
    this.addChild(table);
  }

  private onCupUpdate(): void {
    if (this.isReplacing) return;
    if (this.start === this.cup.start) {
      this.cup.onUpdateResults();
      return;
    }
    const { scaleDuration = 0.5, scaleEasing } = this.options;
    this.isReplacing = true;
    this.runAction(
      new Sequence(
        new ScaleTo(scaleDuration, 0).easing(scaleEasing ?? easeBackIn()),
        new CallFunc(() => {
          // The table finds its pinned row's place on the screen, which it cannot at scale 0.
          this.setScale(1);
          this.build();
          this.setScale(0);
        }),
        new ScaleTo(scaleDuration, 1).easing(scaleEasing ?? easeBackOut()),
        new CallFunc(() => {
          this.isReplacing = false;
        }),
      ),
    );
  }
}
