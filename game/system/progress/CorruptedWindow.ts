import { Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { vandrelEvents } from '../../core/vandrelEvents';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { VERTICAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('CorruptedWindow', {
  textWidth: [560, 600, 600],
  margin: 30,
  padding: { top: 10, bottom: 20 },
});
const HORIZONTAL_WIDENING = 1.5;

/** Tells why the server's copy is about to replace the device's, though that may seem further ahead. */
export class CorruptedWindow extends VandrelWindow<[]> {
  constructor() {
    super();
    vandrel.metrics.logEvent(vandrelEvents.SYSTEM.SYNC_CORRUPTED_WINDOW);
  }

  override listBundles(): string[] {
    return ['conflict_window'];
  }

  override onWindowLoaded(): void {
    const widening = vandrel.config.orientation === 'horizontal' ? HORIZONTAL_WIDENING : 1;
    const text = createBalancedText(
      Messages.get('CorruptedWindow.Text'),
      FONTS.WINDOW_TEXT,
      forMode(STYLE.textWidth) * widening,
    );
    super.onWindowLoaded({
      name: 'corruptedwindow',
      title: Messages.get('CorruptedWindow.Title'),
      content: new Layout([new Sprite(bundles.conflict_window!.frames.corrupted_png), text], {
        direction: VERTICAL,
        margin: STYLE.margin,
        padding: STYLE.padding,
      }),
      button: { text: Messages.get('OK') },
    });
  }
}
