/*
 * Puts coins and stars into cells of the board's grid and animates how they arrive, get collected
 * and leave. Adding a treasure places its node in the grid and files it in a map under
 * "row_column". The show-up methods walk those maps, so they affect only what was added before the
 * call. Collecting takes the entry out first, and hide then touches only what nobody has
 * collected.
 */
import {
  CallFunc,
  DelayTime,
  easeIn,
  FadeOut,
  MoveBy,
  RepeatForever,
  RotateBy,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { MISSION_TYPES } from '../../core/missionTypes';
import { PseudoRandom } from '../../core/PseudoRandom';
import { Spine } from '../../media/Spine';
import { StandartAnimations } from '../../media/StandartAnimations';
import { Reward } from '../../player/rewards/Reward';
import { vandrel } from '../../vandrel';
import { regularShowUp } from '../regularShowUp';
import { Board } from './Board';
import { BOARD_STYLE, type BoardGrid } from './BoardGrid';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    missionStar: Sprite;
  }
}

interface Coin extends Spine {
  showUpOrder?: number;
}

/** Above the letters of the last word that shine through the cells. */
const ZORDER = 6;

/** Coins and stars that lie in closed cells, by cell. */
export class BoardTreasures {
  readonly coins = new Map<string, Coin>();
  readonly stars = new Map<string, Sprite>();

  constructor(private readonly grid: BoardGrid) {}

  addCoin(row: number, column: number): void {
    const coin: Coin = new Spine(bundles.game!.jsons.coin_json!);
    coin.setAnchorPoint(0.5, 0.47);
    coin.showUpOrder = column;
    coin.setAnimation(0, 'shine', true);
    // A speed from 0.5 up to 1.5, so that neighbouring coins don't shine in step.
    coin.setTimeScale(0.5 + Math.random());
    this.grid.putInCell(row, column, coin, ZORDER);
    this.coins.set(`${row}_${column}`, coin);
  }

  addStar(row: number, column: number): void {
    const frames = bundles.game!.frames;
    let amount = 0;
    // Frames are counted from 0 up to the first missing number: with mission_star0 to
    // mission_star2 the amount is 3 and the index runs from 0 to 2. A gap in the numbers hides the
    // frames behind it.
    while (frames[`mission_star${amount}_png`]) amount++;
    const index = PseudoRandom.GET().random(0, amount - 1);
    const own = vandrel.skins.getSlot('missionStar', { type: index });
    const star = own ?? new Sprite(frames[`mission_star${index}_png`]);
    this.grid.putInCell(row, column, star, ZORDER);
    this.stars.set(`${row}_${column}`, star);
  }

  /** Coins drop in, column by column. */
  showUpCoins(): void {
    const { showUpOffset } = BOARD_STYLE.Coin;
    for (const coin of this.coins.values()) {
      // Read before the coin shrinks, since the drop has to end at this scale again.
      const scale = coin.scaleX;
      coin.setVisible(false);
      coin.y += showUpOffset;
      coin.setScale(0.7 * scale);
      const appear = () => {
        coin.setTimeScale(1);
        coin.setAnimationAndIdleAfter('fadein', 'shine');
        coin.setCompleteListenerOnce(() => coin.setTimeScale(0.5 * Math.random()));
      };
      // A coin in column 4 waits 0.2 seconds. It stays hidden until Show, and the move down
      // cancels the offset added above.
      coin.runAction(
        new Sequence(
          new DelayTime(0.05 * coin.showUpOrder!),
          vandrel.effects.fireAction('board.coins.show'),
          new Show(),
          new CallFunc(appear),
          new Spawn(new MoveBy(0.4, { x: 0, y: -showUpOffset }).easing(easeIn(1)), new ScaleTo(0.4, scale)),
        ),
      );
    }
  }

  showUpStars(): void {
    for (const star of this.stars.values()) regularShowUp(star);
  }

  /**
   * A second call for the same cell finds nothing and returns, so a coin can't pay out twice.
   */
  collectCoin(row: number, column: number, reward: Reward): void {
    const coin = take(this.coins, row, column);
    if (!coin) return;
    reward.collectRewardsAnimation(coin, { flyingAnimation: Reward.COLLECT_ANIMATION, withoutDelta: true });
  }

  collectStar(row: number, column: number): void {
    const star = take(this.stars, row, column);
    if (!star) return;
    vandrel.MissionCollectDelta.showOver(MISSION_TYPES.TYPE_LIGHTNING_RUSH, 1, star);
    // The flight's length is kept in milliseconds, but actions count in seconds.
    const duration = Board.FLIGHT_DURATION / 1000;
    const target = `mission_reward${MISSION_TYPES.TYPE_LIGHTNING_RUSH}`;
    star.runAction(StandartAnimations.animateCollect(star, target, { duration, removeOnFinish: true }));
    star.runAction(new RepeatForever(new RotateBy(0.5, 360)));
  }

  hide(seconds: number): void {
    for (const coin of this.coins.values()) {
      // Coins shine at different speeds; without this they would also fade out at different
      // speeds.
      coin.setTimeScale(1);
      coin.setAnimation(0, 'fadeout');
      coin.runAction(new ScaleTo(seconds, 0.7 * coin.scaleX));
    }
    for (const star of this.stars.values()) {
      // A show-up that is still running would pull against the fade and the scale.
      star.stopAllActions();
      star.runAction(new Spawn(new FadeOut(seconds), new ScaleTo(seconds, 0.7 * star.scaleX)));
    }
  }
}

function take<N>(nodes: Map<string, N>, row: number, column: number): N | undefined {
  const key = `${row}_${column}`;
  const node = nodes.get(key);
  nodes.delete(key);
  return node;
}
