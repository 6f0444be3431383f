/*
 * Draws the three prizes of the victory window, with rays and a spark. Hero and trophy are cut by
 * one common box, so they may be exchanged in the same space; the chest has a smaller one.
 */
import { openBox, openLid } from '../../../kit/chest';
import { heap } from '../../../kit/coin';
import { at, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { hero } from '../../../kit/hero';
import { hardLevel } from '../../../kit/levels';
import { rays, spark } from '../../../kit/sparkles';

/** Fills the space between title and rewards. */
const BIG = { width: 530, height: 474 };
/**
 * Shows 470 by 420 units on 530 by 474, about 1.13 times as large.
 */
const big = (...shapes: string[]) =>
  picture(BIG.width, BIG.height, shapes.join(''), { x: -235, y: -250, width: 470, height: 420 });

/**
 * The coins come last and cover the hero's feet.
 */
const cheering = at({ y: 108, scale: 0.72 }, hero('happy')) + at({ y: 92 }, heap(3));
const trophy =
  at({ y: -52, scale: 2 }, hardLevel('past')) + at({ y: -58 }, thing('trophy', 150)) + at({ y: 92 }, heap(2));
const chest = at({ y: 40, scale: 2.5 }, openLid(), openBox());

export default {
  hero_prize_png: big(cheering),
  hard_prize_png: big(trophy),
  bonus_prize_png: picture(300, 320, chest, { x: -150, y: -150, width: 300, height: 320 }),
  rays_png: rays(300, '#FFE680'),
  spark_png: spark(44),
};
