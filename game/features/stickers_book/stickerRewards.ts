import { bundles } from '../../bundles/catalogue';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Reward, type RewardOptions } from '../../player/rewards/Reward';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { registerReward } from '../../player/rewards/RewardTypes';
import type { VirtualProductRow } from '../../shop/products/ProductRow';
import { VirtualProducts } from '../../shop/products/VirtualProducts';
import { vandrel } from '../../vandrel';
import { Sticker } from './Sticker';
import type { StickersBook } from './StickersBook';

const { EARN, SPENT } = vandrelEvents;
const { SOURCES } = Sticker;

const SOURCE_BY_EVENT = new Map<string, string>([
  [EARN.LEVEL_COMPLETE, SOURCES.level],
  [EARN.BONUS_LEVEL_REWARD, SOURCES.level],
  [EARN.CHAT_PRESENT, SOURCES.support],
  ['weekly_goals', SOURCES.weeklyGoals],
]);

function toSource(event: string = EARN.OTHER): string {
  return event.includes('stickerspack') ? SOURCES.buy : (SOURCE_BY_EVENT.get(event) ?? event);
}

/** A player without the book gets none. The amount may come from a server, as digits or worse. */
const parseAs = (type: string) => (value: unknown, options: RewardOptions) => {
  const book = vandrel.stickersBook;
  const amount = Math.floor(Number(value));
  const isWanted = book?.isAvailable() && book.getAvailableCollections().length > 0;
  return isWanted && amount > 0 && Number.isFinite(amount) ? new Reward(type, amount, options) : [];
};

registerReward('stickers', {
  countable: true,
  flyingAnimation: Reward.JUMP_COLLECT_ANIMATION,
  getIcon: () => bundles.reward_icons?.frames.stickers_png,
  getPrice(amount) {
    const { price, reward } = VirtualProducts.stickers2!;
    return (price! / Number(reward!.stickers)) * Number(amount);
  },
  parse: parseAs('stickers'),
  receive(amount: unknown, { event }: RewardOptions) {
    vandrel.stickersBook?.givePrize(Number(amount), toSource(event));
    return undefined;
  },
});

registerReward('joker', {
  countable: true,
  getIcon: () => bundles.reward_icons?.frames.stickers_joker_png,
  parse: parseAs('joker'),
  receive(amount: unknown) {
    vandrel.stickersBook?.addJokers(Number(amount));
    return undefined;
  },
});

function pack(itemId: (typeof StickersBook.PRODUCTS)[number], row: VirtualProductRow): VirtualProductRow {
  const { hardPrice: price, reward } = RewardsConfig[itemId];
  return { ...row, currency: 'hard', price, reward };
}

/** At start-up, when the table of rewards is complete. */
export function addStickerPacks(): void {
  const chests = bundles.stickers_shop?.frames;

  Object.assign(VirtualProducts, {
    stickers2: pack('stickers2', {
      title: 'StickersBook.products.smallPack',
      spentEvent: SPENT.STICKERS_1,
      icon: chests?.stickers_chest_2,
    }),
    stickers1: pack('stickers1', {
      title: 'StickersBook.products.mediumPack',
      spentEvent: SPENT.STICKERS_2,
      icon: chests?.stickers_chest_1,
    }),
    stickers0: pack('stickers0', {
      title: 'StickersBook.products.specialPack',
      spentEvent: SPENT.STICKERS_3,
      icon: chests?.stickers_chest_0,
      availableAfterCollection: 2,
    }),
  });
}
