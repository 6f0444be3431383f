import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import { Button, type ButtonSettings } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';

export interface RestorePurchasesOptions extends Pick<ButtonSettings, 'width' | 'height' | 'content'> {
  /** Font of the text that it has without a `content`. */
  font?: FontStyle;
  textWidth?: number;
  /** A purchase to restore has turned up. */
  onSuccess?: () => void;
}

/** For stores that hand over past purchases only when the player asks for them. */
export class RestorePurchasesButton extends Button {
  constructor(options: RestorePurchasesOptions = {}) {
    const { width, height, content = createLabel(options), onSuccess } = options;
    super({ type: IMAGES.button_blue, width, height, content, onClicked: () => restore(onSuccess) });
  }
}

function createLabel({ font = FONTS.BUTTON_TEXT!, textWidth }: RestorePurchasesOptions): Node {
  const label = generateOnlyText(Messages.get('SettingsWindow.RestorePurchases'), font);
  if (textWidth) label.fitTo(textWidth);
  return label;
}

function restore(onFound?: () => void): void {
  const { payments } = connector;
  payments.restoreCompletedTransactions(() =>
    payments.restoreCallback((purchase) => purchase && onFound?.()),
  );
}
