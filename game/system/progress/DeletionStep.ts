import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { parseInterval } from '../../core/intervals';
import { column } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { createScale9Sprite } from '../../ui/images';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { Button, createButtonRow } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';
import { isExitAvailable } from '../isExitAvailable';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    DELETE_ACCOUNT_TEXT: FontStyle;
  }
}

// The panel is ivory.
addEntries(FONTS, { DELETE_ACCOUNT_TEXT: { size: 35, color: COLORS.DARK_TEXT_COLOR } });

const STYLE = defineStyles('DeleteAccountWindow', {
  margin: 30,
  text: { margin: 22, padding: { x: 36, y: 36 }, width: [600, 800, 1300] },
  button: { width: 320, height: 110, margin: [32, 32, 240] },
});

export const DAY = parseInterval('1 day');

export interface Page {
  title: string;
  /** Keys. */
  texts: string[];
  days?: number;
  buttons: (Button | undefined)[];
  closeButton?: false;
}

/** What the four steps of a deletion share: a panel of texts above a row of buttons. */
export abstract class DeletionStep extends TurningWindow {
  protected abstract describe(): Page;

  override listBundles(): string[] {
    return ['deleteaccount_window'];
  }

  override onWindowLoaded(): void {
    const page = this.describe();
    const { title, closeButton = true } = page;
    super.onWindowLoaded({
      name: title.split('.')[0],
      title: Messages.get(title),
      content: this.createContent(page),
      closeButton,
    });
  }

  protected createContent({ texts, days, buttons }: Page = this.describe()): Node {
    const panel = createPanel(texts.map((key) => Messages.get(key, { days, newline: '\n' })));
    const row = createButtonRow(buttons, forMode(STYLE.button.margin));
    return column([panel, buttons.some(Boolean) ? row : undefined], { margin: STYLE.margin });
  }
}

export const countFullDays = () => Math.floor(vandrel.userDelete.getFullTime() / DAY);

function createPanel(texts: string[]): Node {
  const { margin, padding, width } = STYLE.text;
  const labels = texts.map((text) => createBalancedText(text, FONTS.DELETE_ACCOUNT_TEXT, forMode(width)));
  const layout = column(labels, { margin, padding });
  const panel = createScale9Sprite(bundles.windows!.frames.windows_details_bg_png!);
  panel.setContentSize(layout.width, layout.height);
  layout.setPosition(panel.width / 2, panel.height / 2);
  panel.addChild(layout);
  return panel;
}

export function createButton(
  text: string,
  colour: 'button_red' | 'button_green',
  onClicked: () => void,
): Button {
  const { width, height } = STYLE.button;
  return new Button({
    text: Messages.get(text),
    type: BUTTON_STYLE.Images[colour],
    width,
    height,
    onClicked,
  });
}

export const createCancel = (onClicked: () => void) => createButton('Cancel', 'button_green', onClicked);

export function createExit(): Button | undefined {
  if (!isExitAvailable()) return undefined;
  return createButton('Exit', 'button_red', () => connector.platform.closeApplication());
}
