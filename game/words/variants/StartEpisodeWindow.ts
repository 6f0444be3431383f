/*
 * Shows a window with the text of an episode, for those episodes that have one. Ask `isAvailable`
 * first, because loading the window fetches the text without checking that it exists.
 */
import { Messages } from '../../bundles/Messages';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';

const STYLE = defineStyles('StartEpisodeWindow', {
  text: { width: 600 },
  button: { width: 280, height: 110 },
});

/**
 * Check and display share this key, so they cannot disagree.
 */
const getTextKey = (episodeNo: number) => `StartEpisodeWindow.Text${episodeNo}`;

/** The story of an episode, told before its first level. */
export class StartEpisodeWindow extends VandrelWindow<[episodeNo: number]> {
  static isAvailable(episodeNo: number): boolean {
    return Boolean(Messages.has(getTextKey(episodeNo)));
  }

  /**
   * Episodes count from 0: episode 0 takes `Text0` but is titled with number 1.
   */
  override onWindowLoaded(episodeNo: number): void {
    super.onWindowLoaded({
      name: 'startepisodewindow',
      title: Messages.get('StartEpisodeWindow.Title', { episodeNo: episodeNo + 1 }),
      content: createBalancedText(Messages.get(getTextKey(episodeNo)), FONTS.WINDOW_TEXT!, STYLE.text.width),
      button: { ...STYLE.button, text: Messages.get('OK') },
    });
  }
}
