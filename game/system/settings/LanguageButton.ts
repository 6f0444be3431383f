import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { row } from '../../scenes/windows/parts';
import { forMode } from '../../ui/layout/forMode';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';

type ByLanguage = { default: number } & Record<string, number>;

/** By layout. Where wider ones would shrink with their window, they are higher instead. */
const STYLE = defineStyles('LanguageButton', {
  width: [370, 370, 420],
  height: [124, 124, 100],
  margin: 10,
  fontSize: { default: 40, ar: 55 } as ByLanguage,
  text: { width: [220, 220, 240], dy: { default: 0, ar: 18 } as ByLanguage },
});

/** The player's own language is violet, and ticked. */
const LOOK = {
  ...IMAGES.button_blue,
  button_off_png: IMAGES.button_purple.button_png,
  SKIP_RESOLUTION: { padding: { left: 0.18, right: 0.18, top: 0.05, bottom: 0.05 } },
};

export class LanguageButton extends Button {
  constructor(
    readonly language: string,
    readonly callback: (language: string) => void,
  ) {
    super({
      type: LOOK,
      width: forMode(STYLE.width),
      height: forMode(STYLE.height),
      content: createContent(language),
      contentOff: createContent(language, new Sprite(bundles.checkbox!.frames.settings_checkmark_png)),
      onClicked: () => this.onClicked(),
    });
    this.updateEnabled();
  }

  onClicked(): void {
    this.callback(this.language);
    this.disable();
  }

  isCurrentLanguage(): boolean {
    return this.language === vandrel.settings.language;
  }

  updateEnabled(): void {
    if (this.isCurrentLanguage()) this.disable();
    else this.enable();
  }
}

function createContent(language: string, tick?: Node): Node {
  const { fontSize, text, margin } = STYLE;
  const flag = new Sprite(bundles.flag_icons!.frames[`${language}_flag_icon`]);
  const size = fontSize[language] ?? fontSize.default;
  const name = generateOnlyText(Messages.get(`Language.${language}`), { ...FONTS.BUTTON_TEXT, size });
  const width = forMode(text.width);
  name.fitTo(width);
  const nameBox = row([name], { dimensions: { width } });
  name.y += text.dy[language] ?? text.dy.default;
  const tickBox = row([tick]);
  tickBox.setContentSize(tick?.width ?? flag.width, tickBox.height);
  // With these two of its own, a button that is off leaves its content in colour.
  return Object.assign(row([flag, nameBox, tickBox], { margin }), { disable() {}, enable() {} });
}
