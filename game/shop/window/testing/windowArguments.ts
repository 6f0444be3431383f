import type { WindowArguments } from '../../../scenes/testing/windowTable';

const prepare = () => new Promise<void>((resolve) => connector.payments.whenConnected(resolve));

export const WINDOW_ARGUMENTS: WindowArguments = {
  ShopWindow: { prepare, args: () => [{ tab: 0 }] },
  SubscriptionWindow: { prepare, args: () => [] },
};
