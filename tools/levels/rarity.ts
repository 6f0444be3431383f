import type { Section } from './wordLists';

/** How much harder a word is to think of than one that a child uses. */
export const RARITY: Record<Section, number> = { everyday: 0, common: 1, rarer: 2.5 };
