import { Button, type ButtonSettings } from '../../ui/widgets/Button';
import { WINDOW_STYLE } from './windowStyles';

/** The button at the lower end of a window. */
export class BottomButton extends Button {
  constructor(settings: ButtonSettings) {
    const { width, height } = WINDOW_STYLE.BottomButton;
    super({ ...settings, width: settings.width ?? width, height: settings.height ?? height });
  }
}
