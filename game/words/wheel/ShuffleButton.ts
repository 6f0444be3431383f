/*
 * Asks the keypad for a shuffle and fades in and out with the play. `toggle` follows the stroke
 * and does nothing when the state is unchanged, while `hide` locks the button away until `show`,
 * whatever `toggle` is told meanwhile.
 */
import { DelayTime, FadeIn, FadeOut, Hide, Sequence, Show } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { vandrel } from '../../vandrel';
import type { Keypad } from './Keypad';

const STYLE = defineStyles('ShuffleButton', { x: { align: 'center' }, y: { align: 'center' } } as const);

/** In the middle of the wheel. It steps aside while a word is joined. */
export class ShuffleButton extends Button {
  private isHidden = false;
  private isOn = true;

  constructor(keypad: Keypad) {
    const frames = bundles.game?.frames;
    super({
      type: { button_png: frames?.shuffle_png, button_on_png: frames?.shuffle_on_png },
      onClicked: () => {
        keypad.shuffle();
        vandrel.effects.fire('board.shuffle');
      },
    });
    this.name = 'ShuffleButton';
    this.setAlignment(STYLE);
    keypad.on('hideShuffleButton', () => this.hide(), this);
    keypad.on('showShuffleButton', () => this.show(), this);
  }

  toggle(on: boolean): void {
    if (this.isHidden || on === this.isOn) return;
    this.isOn = on;
    // Clicks stop or start at once, ahead of the fade, so a button on its way out no longer
    // shuffles.
    this.clickHandler.setEnabled(on);
    this.stopAllActions();
    if (on) this.runAction(new Sequence(new DelayTime(0.3), new Show(), new FadeIn(0.2)));
    else this.runAction(new Sequence(new FadeOut(0.1), new Hide()));
  }

  /** Until `show`, whatever happens on the wheel. */
  hide(): void {
    // Order matters: with `isHidden` set first, `toggle` would return early and the button would
    // stay in sight. `show` clears it first for the same reason.
    this.toggle(false);
    this.isHidden = true;
  }

  show(): void {
    this.isHidden = false;
    this.toggle(true);
  }
}
