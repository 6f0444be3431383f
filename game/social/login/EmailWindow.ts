import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { validateEmail } from '../../core/texts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { VERTICAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { getFontName } from '../../ui/text/texts';
import { EditBox } from '../../ui/widgets/EditBox';
import { EDITBOX_INPUT_MODE_EMAILADDR } from '../../ui/widgets/editBoxModes';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    EMAIL_WINDOW_EDITBOX_TEXT: FontStyle;
    EMAIL_WINDOW_PLACEHOLDER_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  // The field's picture is white.
  EMAIL_WINDOW_EDITBOX_TEXT: { size: 34, color: COLORS.DARK_TEXT_COLOR },
  EMAIL_WINDOW_PLACEHOLDER_TEXT: { size: 34, color: COLORS.COLOR_DARK_GRAY },
});

const STYLE = defineStyles('EmailWindow', {
  margin: 60,
  padding: { top: 70, bottom: 40 },
  text: { width: 550 },
  editBox: { width: 500, height: 84 },
  fieldPadding: 25,
});

const MAX_LENGTH = 100;

/** Asks where the receipt is to go. The call-back gets nothing unless a valid address was given. */
export class EmailWindow extends VandrelWindow<[callback: (email?: string) => void]> {
  editBox?: EditBox;
  email?: string;

  constructor(readonly callback: (email?: string) => void) {
    super(callback);
  }

  override listBundles(): string[] {
    return ['email_window'];
  }

  override onWindowLoaded(): void {
    const text = createBalancedText(Messages.get('EmailWindow.text'), FONTS.WINDOW_TEXT!, STYLE.text.width);
    this.editBox = createEditBox();
    super.onWindowLoaded({
      title: Messages.get('EmailWindow.title'),
      content: new Layout([text, inField(this.editBox)], {
        direction: VERTICAL,
        margin: STYLE.margin,
        padding: STYLE.padding,
      }),
      button: { text: Messages.get('OK'), onPressed: () => this.onPressed() },
      notCloseByTouchInShadow: true,
    });
  }

  onPressed(): void {
    const email = this.editBox!.getString().toLowerCase().trim();
    if (!validateEmail(email)) {
      vandrel.notification.create(Messages.get('EmailWindow.error'));
      return;
    }
    this.email = email;
    vandrel.info.setKeyValue('email', email);
    this.close();
  }

  override onClose(): void {
    this.callback(this.email);
  }
}

/** The picture is wider than the box, so that the text keeps clear of its round corners. */
function inField(box: EditBox): Node {
  const field = createScale9Sprite(bundles.windows!.frames.editbox_bg_png!, Scale9Rect.TwoPixelXY);
  field.setContentSize(box.width + 2 * STYLE.fieldPadding, box.height);
  box.setPosition(field.width / 2, field.height / 2);
  field.addChild(box);
  return field;
}

function createEditBox(): EditBox {
  const box = new EditBox(STYLE.editBox);
  box.setInputMode(EDITBOX_INPUT_MODE_EMAILADDR);
  box.setMaxLength(MAX_LENGTH);
  box.stayOnTop(true);
  box.setTouchEnabled(false);

  const font = FONTS.EMAIL_WINDOW_EDITBOX_TEXT!;
  box.setFont(getFontName(font.font), font.size);
  box.setFontColor(font.color!);
  const hint = FONTS.EMAIL_WINDOW_PLACEHOLDER_TEXT!;
  box.setPlaceholderFont(getFontName(hint.font), hint.size);
  box.setPlaceholderFontColor(hint.color!);

  const isRussian = vandrel.country.getCountry() === 'RU' || connector.payments.oneOf(connector.YOOKASSA);
  box.setPlaceHolder(isRussian ? 'name@mail.ru' : 'name@gmail.com');
  const stored = vandrel.info.getValue('email');
  if (typeof stored === 'string') box.setString(stored);
  return box;
}
