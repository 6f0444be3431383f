import { expect, test } from 'vitest';
import { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';

const UPRIGHT = 'game_background_vertical';
const WIDE = 'game_background_horizontal';

function publish(name: string, ...keys: string[]): void {
  const urls = Object.fromEntries(keys.map((key) => [key, `#${key}.webp`]));
  bundles[name] = new Bundle(name, { urls, meta: {} });
}
publish(UPRIGHT, 'background', 'background_2', 'background_3', 'background_hard', 'background_bonus');
publish(WIDE, 'background', 'background_2', 'background_hard');

// The table is made of what the bundles hold while the module loads.
const { getBackgroundStyles } = await import('./gameSceneStyling');

type Tag = 'hard' | 'bonus' | 'round' | undefined;
const cases: [what: string, level: number, tag: Tag, upright: boolean, bundle: string, picture: string][] = [
  ['level 1', 1, undefined, true, UPRIGHT, 'background_2'],
  ['level 2', 2, undefined, true, UPRIGHT, 'background_3'],
  ['a level whose turn it is again', 3, undefined, true, UPRIGHT, 'background'],
  ['a hard level', 5, 'hard', true, UPRIGHT, 'background_hard'],
  ['a bonus level', 15, 'bonus', true, UPRIGHT, 'background_bonus'],
  ['a bonus round', 1, 'round', true, UPRIGHT, 'background_bonus'],
  ['a wide screen', 1, undefined, false, WIDE, 'background_2'],
  ['a wide screen without such a picture', 2, undefined, false, WIDE, 'background'],
];
test.each(cases)('the background of %s', (_, number, tag, upright, bundle, backgroundId) => {
  vandrel.resolution = { isVertical: () => upright } as typeof vandrel.resolution;
  const level = {
    getHumanReadableNumber: () => number,
    isHard: () => tag === 'hard',
    isBonus: () => tag === 'bonus',
    isBonusRound: () => tag === 'round',
  } as Level;
  expect(getBackgroundStyles(level)).toMatchObject({ bundle, backgroundId });
});
