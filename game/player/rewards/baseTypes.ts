/*
 * Describes how the built-in reward kinds look, what they are worth and how they are paid out, and
 * runs once on import. The receive members book the amount at once and hand back a function that
 * refreshes the display later, when the flight has landed. For plain amounts that function comes
 * from pendingRewards, and for boosters it is made here. Amounts pass through readAmount first, so
 * a malformed record adds 0 and does not spoil a balance.
 */
import type { FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { throwAsync } from '../../core/errors';
import { castType, isNumber } from '../../core/texts';
import type { BoosterIcons } from '../../levels/boosters/boosterTable';
import { vandrel } from '../../vandrel';
import { Wallet } from '../account/Wallet';
import { FLIGHTS } from './flightKinds';
import { pendingRewards } from './PendingRewards';
import { Reward, type RewardOptions } from './Reward';
import type { BoosterAmounts } from './RewardRecord';
import { registerReward } from './RewardTypes';

// The kinds that the framework knows by itself; features register theirs in the same way.

const icon = (name = ''): FrameHandle | undefined => bundles.reward_icons?.frames[name];

/** An active skin may bring pictures of its own. */
const skinIcon = (name: `${string}_png`): FrameHandle | undefined =>
  vandrel.skins.getSlot(name) ?? icon(name);

/** A reward record may come from a server, with digits as text or worse. */
function readAmount(type: string, value: unknown): number {
  // A value that is no number becomes -1, so it fails the same check as a real negative amount.
  const amount = isNumber(value) ? Number(castType(value)) : -1;
  // Zero passes. NaN fails the comparison, and Infinity is stopped by isFinite.
  if (amount >= 0 && Number.isFinite(amount)) return amount;
  throwAsync(`RewardTypes.${type} - ${value}`);
  return 0;
}

// Both names share these members, so an amount that arrives as rubies is read, booked and kept
// pending as 'hard'.
registerReward(['hard', 'rubies'], {
  currency: true,
  controls: 'MenuBarGoldItem',
  flyingAnimation: FLIGHTS.JUMP_COLLECT,
  getIcon: () => icon('reward_gold_png'),
  getSmallIcon: () => icon('gold_small_png'),
  // Hard currency is the unit of all prices here, so its price is its own amount; text that is no
  // number counts as 0.
  getPrice: (value) => Number(value) || 0,
  receive(value: unknown, { event }: RewardOptions) {
    const amount = readAmount('hard', value);
    vandrel.user.earnHard(event, amount, true);
    // The callback reads the balance when it runs, not now, so a late landing still reports the
    // current gold.
    return pendingRewards.add('hard', amount, () => vandrel.user.onChangeHard(vandrel.user.gold));
  },
});

registerReward('soft', {
  currency: true,
  controls: 'MenuBarCoinsItem',
  flyingAnimation: FLIGHTS.JUMP_COLLECT,
  getIcon: () => icon('reward_coin_png'),
  getSmallIcon: () => icon('coin_small_png'),
  // Converted into hard currency, to be comparable with the prices of the other kinds.
  getPrice: (value) => (Number(value) || 0) / Wallet.HARD_TO_SOFT,
  receive(value: unknown, options: RewardOptions) {
    const amount = readAmount('soft', value);
    vandrel.user.setSoft(vandrel.user.soft + amount, true, options);
    return pendingRewards.add('soft', amount, () => vandrel.user.trigger('changeSoft'));
  },
});

registerReward('exp', {
  currency: true,
  controls: 'MenuBarAvatarItem',
  getIcon: () => skinIcon('reward_exp_png'),
  getSmallIcon: () => skinIcon('reward_exp_small_png'),
  // While experience is not available the entry yields an empty list, so no reward is built that
  // could be shown or received.
  parse: (value, options) => (vandrel.exp.isAvailable() ? new Reward('exp', value, options) : []),
  receive(value: unknown) {
    const amount = readAmount('exp', value);
    const { exp } = vandrel;
    exp.setExp(exp.getExp() + amount, true);
    return pendingRewards.add('exp', amount, () => exp.onChange());
  },
});

interface BoosterValue {
  id: number | string;
  amount: number;
}

/** A record may name the shuffle, which this game gives for nothing. */
const SHUFFLE = { id: 16, icon: { large: 'shuffle', small: 'shuffle_small' } };

/**
 * Ids from parse are object keys and therefore text, so '16' has to become 16 before it is
 * compared. An id without a configuration gives undefined.
 */
function findBoosterIcons(value: unknown): BoosterIcons | undefined {
  const { id } = value as BoosterValue;
  return Number(id) === SHUFFLE.id ? SHUFFLE.icon : vandrel.Boosters.CONFIG[id]?.icon;
}

registerReward('boosters', {
  countable: true,
  getIcon: (value) => icon(findBoosterIcons(value)?.large),
  getSmallIcon: (value) => icon(findBoosterIcons(value)?.small),
  getTarget(value, { fromRewardWindow }) {
    // With noDefault a missing play button is not replaced by a fallback, and the booster's own
    // counter is used: id 3 gives 'boosters3'.
    const isPlayButton = fromRewardWindow && vandrel.aims.getTarget('play_button', { noDefault: true });
    return isPlayButton ? 'play_button' : `boosters${(value as BoosterValue).id}`;
  },
  getPrice(value) {
    const { id, amount } = value as BoosterValue;
    return vandrel.Boosters.getPrice(id) * amount;
  },
  /** Also by price class. */
  matches(value, key) {
    const { id } = value as BoosterValue;
    // Compared as text, so 3 and '3' are the same booster.
    return String(id) === String(key) || vandrel.Boosters.CONFIG[id]?.type === key;
  },
  parse(value, options) {
    const amounts = vandrel.boosters.resolveRewardBoosters(value as BoosterAmounts);
    // One record becomes one reward per booster: resolved amounts { 3: 2, 5: 1 } give two rewards,
    // with ids '3' and '5'.
    return Object.entries(amounts).map(([id, amount]) => new Reward('boosters', { id, amount }, options));
  },
  receive(value: unknown) {
    const { id, amount } = value as BoosterValue;
    // Written as a negation so that NaN and a missing amount stop here too; `amount <= 0` would
    // let them through.
    if (!(amount > 0)) return undefined;
    const booster = vandrel.boosters.getBoosterById(id);
    // Its button waits for the flight.
    if (booster) booster.inRewardAnimation = true;
    // Added after the flag is set, so whatever reacts to the new amount already finds the booster
    // waiting. An id without a booster object is still added and merely has nothing to refresh.
    vandrel.boosters.add(id, amount);
    return () => {
      if (!booster) return;
      // Cleared before onChange, which would otherwise still find the booster waiting for its
      // flight.
      booster.inRewardAnimation = false;
      booster.onChange();
    };
  },
});

// Has pictures but no receive: setRandomBoostersReward swaps such an entry for the boosters drawn.
registerReward('randomBoosters', {
  countable: true,
  getIcon: () => icon('boosters_common_small_png'),
  getSmallIcon: () => icon('boosters_common_small_png'),
});

/** Members of the map that the player is on. */
interface ProgressLocation {
  changeProgress(amount: number, silent: boolean): void;
  onUpdateProgress(): void;
  locationId: number | string;
}

registerReward('locationProgress', {
  getIcon: () => icon('simple_star_png'),
  receive(value: unknown) {
    const amount = readAmount('locationProgress', value);
    // Needs a selected location. It is kept for the callback, so the refresh reaches the location
    // that got the stars even if the player has moved on.
    const location = vandrel.meta.getSelectedLocation<ProgressLocation>()!;
    location.changeProgress(amount, true);
    // Listeners hear of the stars now, not when they land.
    vandrel.eventBus.trigger('earn_stars', amount);
    return pendingRewards.add('locationProgress', amount, () => location.onUpdateProgress());
  },
});

// Of the maker's other games. Unknown, a record that names only one of them would pay the substitute booster.
for (const type of [
  'moves',
  'kraken',
  'pinballTickets',
  'pinballChips',
  'metaStar',
  'orderStar',
  'extraCells',
]) {
  registerReward(type, { invisible: true, flyingAnimation: FLIGHTS.NONE });
}
