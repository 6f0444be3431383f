import type { WindowArguments } from '../../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  VIPRewardedWindow: () => [() => {}],
};
