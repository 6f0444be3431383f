import { vandrel } from '../../vandrel';
import { Button } from './Button';
import { BUTTON_STYLE, type ButtonSkin } from './buttonStyles';

/** The round "?" button; a running tutorial hears of it too. */
export class HelpButton extends Button {
  constructor({ callback, type }: { callback?: () => void; type?: ButtonSkin } = {}) {
    super({
      type: type ?? BUTTON_STYLE.Images.help_button,
      onClicked: () => {
        vandrel.tutorial.trigger('help_button_clicked');
        callback?.();
      },
    });
  }
}
