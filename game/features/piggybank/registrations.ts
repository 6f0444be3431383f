/** What both banks register alike. */
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { Reward } from '../../player/rewards/Reward';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import type { RewardMembers } from '../../player/rewards/RewardTypes';
import { Product } from '../../shop/products/Product';
import type { PurchaseContext } from '../../shop/products/PurchaseContext';
import { deliverBought } from '../../shop/products/showBoughtRewards';
import { BankLogic, findBank, findRunningBank } from './BankLogic';

/** Whether the store has the product of the player's level. */
export const isOnSale = (products: readonly string[]): boolean =>
  Boolean(Product.CreateById(products[BankLogic.CalcLevel()]!));

/** Members of the reward type that fills the bank of this type of mission: it takes only what there is room for. */
export function describeDeposit(missionType: number): RewardMembers {
  return {
    parse(value, options) {
      const bank = findRunningBank(missionType);
      if (!bank || bank.isFull()) return [];
      return new Reward(this.type, Math.min(value as number, bank.getMaxAmount() - bank.amount), options);
    },
    receive(value) {
      findRunningBank(missionType)?.add(value as number);
      return undefined;
    },
  };
}

export const findSeller = ({ mission }: PurchaseContext): BankLogic | undefined => findRunningBank(mission);

export const findBoughtReward = ({ mission }: PurchaseContext): RewardRecord | undefined =>
  findBank(mission)?.getReward();

/** A bank that has begun since the purchase holds less than was paid for: the buyer gets the larger amount. */
export function giveRestored(
  focus: string,
  bank: BankLogic,
  context: PurchaseContext,
  done: () => void,
): void {
  const hard = Math.max(bank.amount, Number(context.reward?.hard) || 0);
  bank.buyOut();
  if (!hard) {
    done();
    return;
  }
  deliverBought(
    { hard },
    {
      event: vandrelEvents.EARN.PURCHASE,
      focus,
      createWindow: (rewards) => new RewardWindow(rewards),
      mark: done,
    },
  );
}
