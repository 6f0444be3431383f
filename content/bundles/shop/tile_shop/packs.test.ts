/*
 * Checks the drawn packs against the rewards they stand for, so that a picture promises no booster
 * the player won't get.
 */
import { expect, test } from 'vitest';
import { ICONS } from '../../../kit/icons';
import rewards from '../../player/rewardsconfig/rewardsconfig_json';
import pictures from './tile_shop.pictures';

interface Sold {
  boosters: { cheap?: number; medium?: number; expensive?: number };
}

/**
 * Taken by position, so the order of Packs in the config matters.
 */
const [starter, superPack] = rewards.Packs as Sold[];
const { SweetPack, JamPack, TastyPack, HoneyPack, EpicPack } = rewards as unknown as Record<string, Sold>;

test.each([
  ['pack', starter!],
  ['pack1', superPack!],
  ['pack500_png', SweetPack!],
  ['pack1800_png', JamPack!],
  ['pack3800_png', TastyPack!],
  ['pack6000_png', HoneyPack!],
  ['pack25000_png', EpicPack!],
] as const)('%s shows no booster that is not sold, and at least one of each kind', (name, { boosters }) => {
  // Splitting at the icon's markup counts its copies. With three sold, one to three may be drawn;
  // with none sold, none.
  const count = (icon: string) => pictures[name].split(icon).length - 1;
  const { cheap = 0, medium = 0, expensive = 0 } = boosters;
  for (const [shown, sold] of [
    [count(ICONS.bulb), cheap + medium],
    [count(ICONS.magnifier), expensive],
  ] as const) {
    expect(shown).toBeLessThanOrEqual(sold);
    expect(Boolean(shown)).toBe(Boolean(sold));
  }
});
