/*
 * Animates the shop's tiles, badges and title as they come and go. Each motion first stops what is
 * still running on its node, so a quick change of tabs can't leave two motions pulling at one
 * node. The delays of tiles grow with their place in the list, and hideTiles reports how long the
 * whole departure takes.
 */
import {
  CallFunc,
  DelayTime,
  easeBackIn,
  easeBackOut,
  FadeOut,
  MoveBy,
  type Node,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
} from '#engine';
import { ComponentUtils, vandrel } from '#game';

/**
 * Index 0 starts at once, 1 and 2 after 0.075, 3 and 4 after 0.15.
 */
const PAIR_SECONDS = 0.075;
const BADGE_DELAY_SECONDS = 0.5;
const TITLE_DELAY_SECONDS = 0.1;
const MOVE_SECONDS = 0.4;
const SHRINK_SECONDS = 0.3;
const HIDDEN_TITLE_SCALE = 0.6;

/** Tiles come and go two by two. */
const getDelay = (index: number) => PAIR_SECONDS * Math.ceil(index / 2);

/**
 * The target is baseScale where there is one, since the current scale may come from a motion cut
 * short.
 */
function popUp(node: Node, delaySeconds: number, onStart = () => {}): void {
  node.stopAllActions();
  const scale = node.baseScale ?? 1;
  node.setScale(0);
  const grow = new ScaleTo(MOVE_SECONDS, scale).easing(easeBackOut());
  const motion = new Sequence(new DelayTime(delaySeconds), new CallFunc(onStart), grow);
  node.runAction(motion.setFinalize(() => node.setScale(scale)));
}

export function showTiles(tiles: readonly Node[]): void {
  // Badges wait for the last tile: with five tiles, 0.15 + 0.5 = 0.65 seconds.
  const badgeDelay = getDelay(tiles.length - 1) + BADGE_DELAY_SECONDS;
  for (const [index, tile] of tiles.entries()) {
    const badge = ComponentUtils.findChildByName(tile, 'badge');
    if (badge) popUp(badge, badgeDelay, () => vandrel.effects.fire('tile_shop.badge.appear', badge));
    popUp(tile, getDelay(index));
  }
}

/** Gives the seconds until the last one has gone. */
export function hideTiles(tiles: readonly Node[]): number {
  for (const [index, tile] of tiles.entries()) {
    tile.stopAllActions();
    tile.runAction(
      new Sequence(new DelayTime(getDelay(index)), new ScaleTo(SHRINK_SECONDS, 0).easing(easeBackIn())),
    );
  }
  // No tiles give 0; five give 0.15 + 0.3 = 0.45.
  return tiles.length && getDelay(tiles.length - 1) + SHRINK_SECONDS;
}

export function raiseTitle(title: Node, way: number): void {
  title.stopAllActions();
  // Kept before the title moves, so that settle can put it back at exactly this height.
  const { y } = title;
  title.setVisible(false);
  // Undoes the transparency that fadeTitle leaves behind.
  title.setOpacity(255);
  const rise = new MoveBy(MOVE_SECONDS, 0, way).easing(easeBackOut());
  // The jump down takes no time and happens while the title is hidden; from 500 with a way of 200
  // it rises from 300.
  const motion = new Sequence(new DelayTime(TITLE_DELAY_SECONDS), new MoveBy(0, 0, -way), new Show(), rise);
  const settle = () => {
    title.y = y;
    title.setVisible(true);
  };
  title.runAction(motion.setFinalize(settle));
}

export function fadeTitle(title: Node): void {
  title.stopAllActions();
  const shrink = new ScaleTo(MOVE_SECONDS, HIDDEN_TITLE_SCALE * title.scale).easing(easeBackIn());
  title.runAction(new Spawn(shrink, new FadeOut(MOVE_SECONDS)));
}
