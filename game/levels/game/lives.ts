import type { Next } from '../../core/ActionPlayer';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';

declare module '../../vandrel' {
  interface Optionals {
    /** Of games in which a lost level costs one. */
    lives?: {
      take(silent?: boolean): void;
      give(amount: number, source: string): void;
      isEmpty(): boolean;
      /** A life is paid in energy, which has a shop of its own. */
      usesEnergy?: boolean;
    };
    /** Lives without end for a while, as a gift to who has none left. */
    unlimitedLivesOffer?: { isAvailable(): boolean; show(done: Next): void };
  }
}

/** What a level takes its life from. Most daily cups cost none. */
export function findLives(level: Level): typeof vandrel.lives {
  return level.isDailyCup() && !vandrel.dailyCup?.withLives() ? undefined : vandrel.lives;
}

export function isEnoughLives(level: Level): boolean {
  return !findLives(level)?.isEmpty();
}

export const openLivesShop = () =>
  vandrel.lives?.usesEnergy ? new vandrel.EnergyShopWindow() : new vandrel.LivesShopWindow();

/** In the place of a level that the player has no life for. */
export function offerLives(done: Next): void {
  const { unlimitedLivesOffer: gift } = vandrel;
  if (gift?.isAvailable()) gift.show(done);
  else windowStep(openLivesShop)(done);
}
