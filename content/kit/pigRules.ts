import { coin, heap } from './coin';
import { at, picture } from './draw';
import { thing } from './drawing';
import { rays, spark } from './sparkles';

/** The three pictures of a bank's rules: win levels, fill the pig, take its coins. */
export function pigRules(filling: string, full: string) {
  const coins = [
    at({ x: -86, y: -116, scale: 0.5, turn: -20 }, coin()),
    at({ x: -34, y: -128, scale: 0.62 }, coin()),
  ];
  return {
    stage_1: picture(290, 290, thing('trophy', 270)),
    stage_2: picture(340, 330, at({ y: 28, scale: 0.82 }, filling) + coins.join('')),
    stage_3: picture(380, 320, at({ y: -24, scale: 0.74 }, full) + at({ y: 68, scale: 0.95 }, heap(3))),
    rays_png: rays(256, '#FFD3DF'),
    spark_png: spark(48),
  };
}
