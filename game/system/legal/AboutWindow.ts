import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import type { UETConsent } from '../../player/stats/UETConsent';
import { column, createParagraph, NARROW_FRAME, row, showOnTop } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { findBusinessTerms } from '../../shop/purchases/Terms';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';
import { DeleteAccountWindow } from '../progress/DeleteAccountWindow';
import { fillIn, type LegalTexts, privacyText, termsText } from './legalTexts';
import { PrivacyWindow } from './PrivacyWindow';

declare module '../../vandrel' {
  interface Optionals {
    /** Set, with its window, only by the build for the desktop store whose conversion tag needs the player's consent. */
    uetConsent?: UETConsent;
    UETConsentWindow?: new () => Node;
  }
}

const STYLE = defineStyles('AboutWindow', {
  margin: 30,
  padding: { bottom: 20 },
  text: { width: [560, 1100, 1100] },
  button: { width: 560, height: 101, margin: [0, 40, 100] },
});

/** These allow no link to a web page. */
const WITH_BUILT_IN_TEXTS = ['wechat', 'instant', 'discord', 'samsung'];

/** The game's name and version, and what the law asks for. */
export class AboutWindow extends TurningWindow {
  /** Stands in for what the deployment's `terms` leave out. */
  static readonly DEFAULT_COMPANY = {
    name: 'Vandrel',
    legalName: 'Vandrel Games Ltd',
    address: '1 Harbour Row, Vandrel',
    registration: '000000',
    jurisdiction: 'Cyprus',
    privacyEmail: 'privacy@vandrel.example',
    supportEmail: 'support@vandrel.example',
  };

  override listBundles(): string[] {
    return ['about_window'];
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      title: Messages.get('AboutWindow.title'),
      name: 'aboutwindow',
      content: this.createContent(),
      styles: NARROW_FRAME,
    });
  }

  protected createContent(): Node {
    const { name, version } = vandrel.config;
    const values = { version, gameTitle: Messages.get(name) };
    const text = createParagraph('AboutWindow.text', { width: forMode(STYLE.text.width), values });
    const legal = [
      createButton('AboutWindow.terms', (title) => openLegalText(title, 'terms', termsText)),
      createButton('AboutWindow.privacy', (title) => openLegalText(title, 'privacy', privacyText)),
    ];
    const lines = vandrel.resolution.isVertical()
      ? legal
      : [row(legal, { margin: forMode(STYLE.button.margin) })];
    const { margin, padding } = STYLE;
    return column([text, ...lines, this.createUETConsentButton(), this.createDeleteAccountButton()], {
      margin,
      padding,
    });
  }

  createUETConsentButton(): Button | undefined {
    const { uetConsent, UETConsentWindow } = vandrel;
    if (!uetConsent?.isAvailable() || !UETConsentWindow) return undefined;
    return createButton('UETConsentWindow.title', () =>
      showOnTop('UETConsentWindow', () => new UETConsentWindow()),
    );
  }

  createDeleteAccountButton(): Button | undefined {
    if (!vandrel.userDelete.isAvailable()) return undefined;
    const open = () => showOnTop('DeleteAccountWindow', () => new DeleteAccountWindow());
    return createButton('DeleteAccount', open, IMAGES.button_red);
  }
}

function createButton(key: string, action: (caption: string) => void, type = IMAGES.button_blue): Button {
  const { width, height } = STYLE.button;
  const text = Messages.get(key);
  return new Button({
    type: { ...type, maxFontSize: 42 },
    width,
    height,
    text,
    onClicked: () => action(text),
  });
}

function openLegalText(title: string, page: 'terms' | 'privacy', texts: LegalTexts): void {
  const { source } = connector.info;
  const terms = findBusinessTerms();
  // A deployment without addresses has nothing else to show.
  if (terms?.[page] && !WITH_BUILT_IN_TEXTS.includes(source)) {
    connector.platform.openUrl(terms[page]);
    return;
  }
  const text = fillIn(texts[source] ?? texts.default, { ...AboutWindow.DEFAULT_COMPANY, ...terms?.company });
  showOnTop('PrivacyWindow', () => new PrivacyWindow(title, text));
}
