import { type Node, TEXT_ALIGNMENT_CENTER } from '#engine';
import { Messages } from '../../bundles/Messages';
import { onClick } from '../../ui/input/pointers';
import { VERTICAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('SpPlatformButtons', {
  maxButtonWidth: 600,
  buttonHeight: 120,
  buttonsMargin: 50,
  maxTextWidth: 600,
  fontSize: 32,
});

const TEXT_SHARE_OF_SCENE = 0.7;

/** The start buttons of the smartphone Mobage portal, which speaks Japanese only. They stand on white. */
export class SpPlatformButtons extends Layout {
  /** Projects in which nobody can begin without an account of the portal. */
  static readonly EASY_REGISTRATION_UNAVAILABLE = ['quillery'];

  constructor(
    private readonly onLoggedIn: () => void,
    private readonly openAgreement?: () => void,
  ) {
    super(null, { direction: VERTICAL, margin: STYLE.buttonsMargin });
    const hasOwnLogin = Boolean(connector.social.mobagePlatformLogin);
    if (SpPlatformButtons.EASY_REGISTRATION_UNAVAILABLE.includes(vandrel.config.name)) {
      this.setItems([
        this.createButton(hasOwnLogin ? 'インストール' : 'ログイン'),
        createText('ボタンをタップして、ゲームを始めてください。'),
      ]);
      return;
    }
    const start = [this.createButton('ゲームを始める'), this.createLink('利用規約')];
    const join = hasOwnLogin ? [] : [this.createButton('新規会員登録', true), this.createLink('会員規約')];
    this.setItems([...start, ...join]);
  }

  private createButton(text: string, registration = false): Node {
    const width = Math.min(
      STYLE.maxButtonWidth,
      vandrel.resolution.getSceneSize().width - STYLE.buttonsMargin,
    );
    const onClicked = () => this.login(registration);
    return new Button({ text, width, height: STYLE.buttonHeight, onClicked });
  }

  private login(registration: boolean): void {
    if (!connector.social.isConnected()) {
      vandrel.notification.create(Messages.get('SocialManager.Initialization'), { onTop: true });
      return;
    }
    const onAnswer = (isLoggedIn: boolean) =>
      isLoggedIn ? this.onLoggedIn() : vandrel.SocialManager.onFailedLogin({ onTop: true });
    connector.social.loginCallback(this.createListener(onAnswer), { registration });
  }

  private createLink(text: string): Node {
    const link = createText(text, COLORS.COLOR_LIGHT_BLUE);
    onClick(link, () => this.openAgreement?.());
    return link;
  }
}

function createText(text: string, color = COLORS.BLACK): Node {
  const label = generateOnlyText(text, { size: STYLE.fontSize, color });
  label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
  label.fitTo(Math.min(STYLE.maxTextWidth, TEXT_SHARE_OF_SCENE * vandrel.resolution.getSceneSize().width));
  return label;
}
