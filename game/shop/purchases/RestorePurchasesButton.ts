import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { generateOnlyText, type UnderlineOptions } from '../../ui/text/texts';
import { Button, type ButtonSettings } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';

/** Where a window sells what lasts, Apple's stores also ask for a link that restores it. */
export interface RestoreOptions {
  font: FontStyle;
  underline?: UnderlineOptions;
  onFound(): void;
}

declare module '../../vandrel' {
  interface Optionals {
    Restore?: new (options: RestoreOptions) => Node;
  }
}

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
    super({
      type: IMAGES.button_blue,
      width,
      height,
      content,
      onClicked: () => restorePurchases((answer) => answer === 'found' && onSuccess?.()),
    });
  }
}

function createLabel({ font = FONTS.BUTTON_TEXT!, textWidth }: RestorePurchasesOptions): Node {
  const label = generateOnlyText(Messages.get('SettingsWindow.RestorePurchases'), font);
  if (textWidth) label.fitTo(textWidth);
  return label;
}

/** What the store has said: a subscription or a lasting product that the player has already is only "owned". */
export type RestoreAnswer = 'found' | 'owned' | 'nothing';

export function restorePurchases(onAnswer: (answer: RestoreAnswer) => void): void {
  const { payments } = connector;
  payments.restoreCompletedTransactions((_code, owned = []) =>
    payments.restoreCallback((purchase) => {
      if (purchase) onAnswer('found');
      else onAnswer(owned.length ? 'owned' : 'nothing');
    }),
  );
}

/** Undefined where the store gives purchases back by itself. */
export function createRestoreLink(options: RestoreOptions): Node | undefined {
  const { platform, IOS, MACOS } = connector;
  return vandrel.Restore && platform.oneOf(IOS, MACOS) ? new vandrel.Restore(options) : undefined;
}
