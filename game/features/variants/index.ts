/** What won levels and spent money mean to live events that only the maker's other games run. */
import { addEntry } from '../../core/addEntry';
import { whenAllInitialized } from '../../core/initialized';
import { InitByFeature } from '../../core/startHooks';
import { vandrel } from '../../vandrel';
import { LevelMasteryLevelsAdapter } from './LevelMasteryLevelsAdapter';
import {
  Merge2MissionLevelsAdapter,
  SpaceraceLevelsAdapter,
  StickersBook2LevelsAdapter,
} from './levelsAdapters';
import { RoyalLeagueLevelsAdapter } from './RoyalLeagueLevelsAdapter';
import { BonusWorldAdapter, SoftFeastAdapter } from './spendingAdapters';

/**
 * Declared optional, so the type makes readers allow for its absence.
 */
declare module '../../vandrel' {
  interface Optionals {
    RoyalLeagueLevelsAdapter?: typeof RoyalLeagueLevelsAdapter;
  }
}

vandrel.RoyalLeagueLevelsAdapter = RoyalLeagueLevelsAdapter;

/**
 * Keys are feature names for InitByFeature; the adapters look for events by other names, such as
 * RoyalLeague for royal_league.
 */
const ADAPTERS = {
  levelmastery: LevelMasteryLevelsAdapter,
  space_race: SpaceraceLevelsAdapter,
  royal_league: RoyalLeagueLevelsAdapter,
  season_collections2: StickersBook2LevelsAdapter,
  merge2mission: Merge2MissionLevelsAdapter,
  soft_feast: SoftFeastAdapter,
  bonus_world: BonusWorldAdapter,
};

// Destructuring parts the function from its adapter, so SubscribeToEvents must not use `this`.
for (const [feature, { SubscribeToEvents }] of Object.entries(ADAPTERS)) {
  // Nothing subscribes at load. The royal league needs vandrel.playButton as soon as it
  // subscribes, so running it here directly would be too early.
  addEntry(InitByFeature, feature, () => whenAllInitialized(SubscribeToEvents));
}
