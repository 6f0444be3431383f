import { FLIGHTS } from '../../player/rewards/flightKinds';
import { registerReward } from '../../player/rewards/RewardTypes';
import { vandrel } from '../../vandrel';

interface CupValue {
  type: string;
  amount: number;
}

registerReward('cup', {
  icon: {},
  smallIcon: {},
  flyingAnimation: FLIGHTS.JUMP_COLLECT,
  getIcon(value) {
    return this.icon![(value as CupValue).type];
  },
  getSmallIcon(value) {
    return this.smallIcon![(value as CupValue).type];
  },
  getTarget: (value) => `cup${(value as CupValue).type}`,
  receive(value: unknown) {
    const { type, amount } = value as CupValue;
    const { dailyCup } = vandrel;
    if (dailyCup?.type !== type) return undefined;
    dailyCup.addAmount(amount);
    dailyCup.innerCup?.addAmount(amount);
    return undefined;
  },
});
