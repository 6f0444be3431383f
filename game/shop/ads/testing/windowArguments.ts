import { Product } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

const logic = {
  getProduct: () => Product.CreateById('noAds'),
  needToNudge: () => true,
  updateNudgeTime() {},
};

export const WINDOW_ARGUMENTS: WindowArguments = {
  VIPRewardedWindow: () => [() => {}],
  NoAdsWindow: {
    prepare: () => new Promise<void>((resolve) => connector.payments.whenConnected(resolve)),
    args: () => [{ logic }],
  },
};
