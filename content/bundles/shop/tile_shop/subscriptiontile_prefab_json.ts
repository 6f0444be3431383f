/*
 * Describes the wide subscription card, whose right side shows the rewards, a countdown to the
 * next one, or a text for players who can't subscribe yet.
 */
import { DESCRIPTION_PLACE, RIGHT_X, rewards, tile, title } from './tileParts';

const source = 'SubscriptionTilePropertySource';
const text = { type: 'text', font: 'TILE_REWARDS_HEADER', alignment: 'center' };

const waiting = {
  if: `#${source}.hasTimerDescription`,
  children: [
    {
      ...text,
      src: { localize: 'TileShop.subscription.next' },
      fitTo: { width: 380, height: 40 },
      position: { x: RIGHT_X, y: 192 },
    },
    {
      type: 'countdown',
      name: 'rewardCountdown',
      font: 'TILE_REWARDS',
      timeLeft: `#${source}.getSubscriptionTimeLeft`,
      onFinish: `#${source}.refresh`,
      position: { x: RIGHT_X, y: 142 },
    },
  ],
};

const locked = {
  ...text,
  if: `#${source}.hasTitleDescription`,
  src: `#${source}.getDescriptionTitle`,
  dimensions: { width: 380 },
  fitTo: { height: 96 },
  position: DESCRIPTION_PLACE,
};

/**
 * The three descriptions take up the same area, so no two of their conditions may hold together.
 * The condition is added after the spread because rewards has none of its own.
 */
export default tile({
  source,
  controller: 'SubscriptionTileController',
  card: 'prem_tile_bg_png',
  isWide: true,
  parts: [title(source), { ...rewards(source), if: `#${source}.hasRewardsDescription` }, waiting, locked],
});
