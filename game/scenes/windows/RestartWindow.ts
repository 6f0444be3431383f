/*
 * Stacks a picture, the reason for a failed load, an optional countdown and one button into a
 * column and hands it to the base window. The opener passes in the messages, the delay and the
 * callbacks. The countdown calls none of them; only a click on the button does. Lengths pass
 * through one enlarging helper, so that text, button and column grow together.
 */
import { type Node, Sprite, TEXT_ALIGNMENT_CENTER, VERTICAL_TEXT_ALIGNMENT_CENTER } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { ErrorHandler } from '../../network/ErrorHandler';
import { type RestartDialogOptions, textOr } from '../../network/HtmlRestartWindow';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { balanceLines } from '../../ui/widgets/fitText';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { Transition } from '../stage/Transition';
import { VandrelWindow } from './VandrelWindow';

const STYLE = defineStyles('RestartWindow', {
  margin: 30,
  text: { width: 590, height: 460 },
  /** "Try again" keeps to one line in every language. */
  button: { width: 340, height: 100 },
});

const SECOND_MS = 1000;
const HORIZONTAL_ENLARGEMENT = 1.4;

/** A game that is played only sideways has room for a larger window. */
const enlarge = (length: number) =>
  vandrel.config.orientation === 'horizontal' ? length * HORIZONTAL_ENLARGEMENT : length;

/** After a load that failed: says why, and offers to try again or to begin anew. */
export class RestartWindow extends VandrelWindow<[options: RestartDialogOptions]> {
  constructor(options: RestartDialogOptions) {
    super(options);
    // The curtain may be closed.
    this.setLocalZOrder(Transition.ZORDER + 1);
  }

  override onWindowLoaded(options: RestartDialogOptions): void {
    const { title, titleFallback } = options.messages;
    const picture = new Sprite(bundles.windows!.frames.restart_png);
    const parts = [
      picture,
      this.createText(options),
      this.createCountdown(options),
      this.createButton(options),
    ];
    // There is no close button, so the button in the content is what leads on. Title and
    // description each come with a fallback text.
    super.onWindowLoaded({
      name: 'RestartWindow',
      title: textOr(title, titleFallback),
      content: new Layout(parts, {
        direction: VERTICAL,
        margin: enlarge(STYLE.margin),
        // A window that is as narrow as its text would have no room for the title.
        dimensions: { width: enlarge(STYLE.text.width) },
      }),
      closeButton: false,
    });
  }

  private createText({ messages }: RestartDialogOptions): Node {
    const { width, height } = STYLE.text;
    const text = generateOnlyText(
      textOr(messages.description, messages.descriptionFallback),
      FONTS.WINDOW_TEXT!,
    );
    text.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    text.setVerticalAlignment(VERTICAL_TEXT_ALIGNMENT_CENTER);
    // In a sideways game the 590 by 460 box becomes 826 by 644.
    text.setDimensions(enlarge(width), enlarge(height));
    balanceLines(text);
    return text;
  }

  /** It only informs: whoever opened the window tries again by itself. */
  private createCountdown({ retryDelay }: RestartDialogOptions): Node | undefined {
    // Without a delay, or with a delay of 0, there is no countdown at all.
    if (!retryDelay) return undefined;
    // The end is fixed once and the rest is measured against the clock, so ticks that come late do
    // not add up to a wrong number.
    const deadline = Date.now() + retryDelay;
    const text = generateOnlyText('', FONTS.WINDOW_SMALL_TEXT!);
    const refresh = () => {
      // Rounded up and kept from going below zero: 4200 ms before the deadline it shows 5, and
      // from the deadline on 0.
      const seconds = Math.max(0, Math.ceil((deadline - Date.now()) / SECOND_MS));
      text.setString(textOr('RestartWindow.Countdown', 'Retrying in %{seconds} s…', { seconds }));
    };
    refresh();
    const timer = setInterval(refresh, SECOND_MS);
    // The interval is tied to the text. Without this it would go on setting the string of a label
    // that is no longer in use.
    text.addCleaner(() => clearInterval(timer));
    return text;
  }

  private createButton({ onRetry, onReload }: RestartDialogOptions): Node {
    return new Button({
      width: enlarge(STYLE.button.width),
      height: enlarge(STYLE.button.height),
      text: onRetry ? textOr('RestartWindow.Retry', 'Try again') : textOr('RestartWindow.Reload', 'Reload'),
      onClicked: () => {
        // The label above is chosen by the same condition, so both must change together. The
        // window is closed before onRetry runs, so that whatever the retry opens comes after this
        // one. The two ways to reload do not close it here.
        if (onRetry) {
          this.close();
          onRetry();
        } else if (onReload) onReload();
        else ErrorHandler.reload();
      },
    });
  }

  /**
   * Goes without the movement and also without the closing sound, since the base fires that sound
   * in the method replaced here.
   */
  override closeAnimation(done: () => void): void {
    done();
  }
}
