import { Boosters } from '../../levels/boosters/Boosters';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';

export const LIMITS = {
  FLYING_HINT: 'flying_hint',
  FLYING_CARDS: 'flying_cards',
  FLYING_SHUFFLE: 'flying_shuffle',
} as const;
type Limits = typeof LIMITS;

declare module '../../shop/ads/AdsLimits' {
  interface AdsLimitTypes extends Limits {}
}

export const TYPES = { TYPE_HINT: 0, TYPE_DISCOVER: 4, TYPE_CARDS: 5, TYPE_SHUFFLE: 9 } as const;
export type FlyingType = (typeof TYPES)[keyof typeof TYPES];

export interface FlyingOffer {
  /** Key of the ads limit. */
  limit: string;
  /** What the names of its skins begin with. */
  skin: string;
  /** Whether it fits now. */
  filter(): boolean;
  reward: RewardRecord;
  /** Where the reward flies, in place of its usual counter. */
  target?: string;
  /** After the reward. */
  action?(): void;
}

/** What the levels of other kinds of game have. */
interface SearchGame {
  discoverBooster?: object;
  mistakes?: { hasMistakes(): boolean };
  level: { episodeNo: number | string; levelNo: number };
}

const isPlaying = (gameType = vandrel.config.type) =>
  vandrel.environment.isGameScene() && vandrel.config.type === gameType;

function needsDiscover(game?: SearchGame): boolean {
  if (!game?.discoverBooster) return false;
  return game.mistakes?.hasMistakes() || Number(game.level.episodeNo) >= 1 || game.level.levelNo >= 3;
}

/** A word game is only ever offered the hint. */
export const DATA: Record<FlyingType, FlyingOffer> = {
  [TYPES.TYPE_HINT]: {
    limit: LIMITS.FLYING_HINT,
    skin: 'hint',
    filter: () => isPlaying('board'),
    reward: { boosters: { [Boosters.TYPE_HINT]: 1 } },
  },
  [TYPES.TYPE_DISCOVER]: {
    limit: LIMITS.FLYING_HINT,
    skin: 'hint',
    filter: () => isPlaying() && needsDiscover(WordGame.currentGame),
    reward: { boosters: { [Boosters.TYPE_DISCOVER]: 1 } },
  },
  [TYPES.TYPE_CARDS]: {
    limit: LIMITS.FLYING_CARDS,
    skin: 'cards',
    filter: () => isPlaying('solitaire'),
    reward: { cards: 2 },
  },
  [TYPES.TYPE_SHUFFLE]: {
    limit: LIMITS.FLYING_SHUFFLE,
    skin: 'replaceall',
    filter: () =>
      isPlaying() && Boolean(vandrel.boosters.getBoosterById(Boosters.TYPE_SHUFFLE)?.isAvailable()),
    reward: { boosters: { [Boosters.TYPE_SHUFFLE]: 1 } },
  },
};
