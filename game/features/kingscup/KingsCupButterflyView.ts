import {
  CallFunc,
  DelayTime,
  easeInOut,
  MoveTo,
  type Node,
  RepeatForever,
  RotateBy,
  Sequence,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { Next } from '../../core/ActionPlayer';
import { locateMiddle } from '../../core/geometry';
import { animateCollect } from '../../media/animations/collecting';
import { getMovingNode } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { Mission } from '../../missions';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { Board } from '../../words/board/Board';
import type { BoardView } from '../../words/board/BoardView';
import type { KingsCupButterfly } from './KingsCupButterfly';

const STYLE = defineStyles('KingsCupButterflyView', { rewardOffset: 100 });

const SCALE = 1.7;
const ZORDER = 6;
const MOVE_SECONDS = 1.5;
/** The mark shows when the letters of the word have landed. */
const MARK_DELAY_SECONDS = 1;
const MARK_SOUND_SECONDS = 0.8;
const SPIN_SECONDS = 0.5;

export class KingsCupButterflyView extends Spine {
  /** Flight of a mark to its counter, in seconds. */
  static readonly FLIGHT_DURATION = 0.7;

  /** The cell on which it sits or to which it flies; none once it leaves. */
  private target?: Node;

  constructor(private readonly butterfly: KingsCupButterfly) {
    super(bundles.kingscup_butterfly_game!.jsons.butterfly!);
    this.setAnchorPoint(0.55, 0.6);
    this.setScale(SCALE);
    butterfly.on('addButterfly', (row, column, silent) => this.addButterfly(row, column, silent), this);
    butterfly.on('moveButterfly', (row, column) => this.moveButterfly(row, column), this);
    butterfly.on('hideButterfly', () => this.hideButterfly(), this);
    butterfly.on('collectButterfly', (row, column, done) => this.collectReward(row, column, done), this);
  }

  private getCell(row: number, column: number): Node {
    const { grid } = this.butterfly.board.getView() as BoardView;
    return grid.getCell(row, column, Board.ANIMATION_LAYER)!;
  }

  addButterfly(row: number, column: number, silent?: boolean): void {
    this.target = this.getCell(row, column);
    this.target.addChild(this, ZORDER);
    this.sitDown(this.target);
    if (silent) return;
    this.setAnimationAndIdleAfter('show', 'idle');
    vandrel.effects.fire('kingscup.butterfly.open');
  }

  private sitDown(cell: Node): void {
    if (this.parent !== cell) this.replaceParent(cell);
    this.setPosition(cell.width / 2, cell.height / 2);
    this.setScale(SCALE);
    this.setAnimation(0, 'idle', true);
  }

  moveButterfly(row: number, column: number): void {
    const layer = getMovingNode()!;
    const cell = this.getCell(row, column);
    this.stopAllActions();
    this.target = cell;
    this.replaceParentSamePlace(layer, { keepScale: true });
    this.setAnimation(0, 'up');
    vandrel.effects.fire('kingscup.butterfly.fly');
    this.runAction(
      new Sequence(
        new DelayTime(this.getAnimationDuration('up')!),
        new CallFunc(() => this.setAnimation(0, 'fly')),
        new MoveTo(MOVE_SECONDS, locateMiddle(cell, layer)).easing(easeInOut(1.5)),
        new CallFunc(() => this.sitDown(cell)),
        vandrel.effects.fireAction('kingscup.butterfly.land'),
      ),
    );
  }

  hideButterfly(): void {
    if (!this.target) return;
    this.target = undefined;
    this.stopAllActions();
    this.clearTrack(0);
    this.setAnimation(0, 'hide');
    this.setCompleteListenerRemove();
    vandrel.effects.fire('kingscup.butterfly.close');
  }

  collectReward(row: number, column: number, onArrived: Next): void {
    const layer = getMovingNode()!;
    const mark = new Spine(bundles.kingscup_butterfly_game!.jsons.strawberry!);
    const { x, y } = locateMiddle(this.getCell(row, column), layer);
    mark.setPosition(x, y + STYLE.rewardOffset);
    mark.setVisible(false);
    layer.addChild(mark, ZORDER + 1);
    const steps = new Sequence(
      new DelayTime(MARK_DELAY_SECONDS),
      new CallFunc(() => mark.setAnimation(0, 'animation')),
      new DelayTime(MARK_SOUND_SECONDS),
      vandrel.effects.fireAction('kingscup.butterfly.collect'),
      new DelayTime(mark.getAnimationDuration('animation')! - MARK_SOUND_SECONDS),
      new CallFunc(() => mark.runAction(new RepeatForever(new RotateBy(SPIN_SECONDS, 360)))),
      animateCollect(mark, `mission_reward${Mission.TYPE_KINGSCUP}`, {
        duration: KingsCupButterflyView.FLIGHT_DURATION,
        removeOnFinish: true,
      }),
    );
    // Also when the flight is cut short: the level waits for it.
    mark.runAction(steps.setFinalize(onArrived));
  }

  onResize(): void {
    if (!this.target) return;
    this.stopAllActions();
    this.sitDown(this.target);
  }
}
