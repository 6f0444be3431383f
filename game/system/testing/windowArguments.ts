import type { WindowArguments } from '../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  TwoTabsWindow: 'it reloads the page when it closes',
};
