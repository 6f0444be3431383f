import { Messages } from '#game';
import type { WindowArguments } from '../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  FinishEpisodeWindow: () => [1],
  StartEpisodeWindow() {
    Object.assign(Messages.getDictionary('ui')!, {
      'StartEpisodeWindow.Title': 'Episode %{episodeNo}',
      'StartEpisodeWindow.Text1': 'Behind the reef the water grows calm. '.repeat(5),
    });
    return [1];
  },
  ExtraWindow: 'it shows the extra words of the level that runs',
};
