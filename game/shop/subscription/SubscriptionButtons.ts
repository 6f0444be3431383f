import { color, type Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE, type ButtonSkin } from '../../ui/widgets/buttonStyles';
import { GridLayout } from '../../ui/widgets/GridLayout';
import { vandrel } from '../../vandrel';
import type { Product } from '../products/Product';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    SUBSCRIPTION_BUTTON_TITLE: FontStyle;
  }
}

addEntries(FONTS, {
  // It tells what will be charged, so it must be readable in a window that has shrunk to a phone.
  SUBSCRIPTION_BUTTON_TITLE: { size: 34, color: color(253, 235, 196) },
});

const STYLE = defineStyles('SubscriptionButtons', {
  margin: { x: 20, y: 24 },
  padding: { bottom: 14 },
  /** French needs more than the others for its longest line. */
  caption: { width: 470, maxWidth: 560, height: 130 },
  button: { width: 350, height: 120 },
});

/** The free trial and the month, each beside its terms: above the buttons these had room only for tiny letters. */
export class SubscriptionButtons extends GridLayout {
  /** `onRepriced` is to build the window anew: the terms tell the price too. */
  constructor(week: Product, month: Product, onBought: () => void, onRepriced: () => void) {
    const { button_green, button_blue } = BUTTON_STYLE.Images;
    const trialText = Messages.get('SubscriptionWindow.Free', { price: week.textPrice });
    const buttons = [
      createButton(week, trialText, button_green, onBought),
      createButton(month, month.getCurrentPrice(), button_blue, onBought),
    ];
    const trialKey = week.trial?.startsWith('3 day')
      ? 'SubscriptionWindow.ThreeDaysAdditional'
      : 'SubscriptionWindow.OneDayAdditional';
    const rows = [
      [createCaption(trialKey, week), buttons[0]!],
      [createCaption('SubscriptionWindow.MonthlyAdditional', month), buttons[1]!],
    ];
    super(rows.flat(), { columns: 2, margin: STYLE.margin, padding: STYLE.padding });
    const isRepriced = ({ itemId, textPrice }: Product) =>
      connector.payments.getProduct(itemId)?.textPrice !== textPrice;
    const update = () => {
      if (isRepriced(week) || isRepriced(month)) {
        onRepriced();
        return;
      }
      for (const button of buttons) {
        if (connector.payments.isConnected()) button.enable();
        else button.disable();
      }
    };
    vandrel.paymentsLogic.onChangeStatus(update, this);
    update();
  }
}

function createCaption(key: string, { textPrice: price }: Product): Node {
  const text = Messages.get(key, { newline: '\n', price });
  const font = FONTS.SUBSCRIPTION_BUTTON_TITLE;
  const { width, maxWidth, height } = STYLE.caption;
  const unbroken = generateOnlyText(text, font).width;
  const caption = createBalancedText(text, font, Math.min(maxWidth, Math.max(width, unbroken)));
  caption.fitTo(undefined, height);
  return caption;
}

function createButton(
  product: Product,
  text: string,
  type: ButtonSkin | undefined,
  onBought: () => void,
): Button {
  const onClicked = () => vandrel.subscription.buy(product, onBought);
  const button = new Button({ ...STYLE.button, type, text, onClicked });
  button.name = product.itemId;
  return button;
}
