import type { WindowArguments } from '../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  FinishEpisodeWindow: () => [1],
  ExtraWindow: 'it shows the extra words of the level that runs',
};
