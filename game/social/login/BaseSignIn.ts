import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { LoginButton } from '../../hud/LoginButton';
import { Spine } from '../../media/Spine';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { VERTICAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { SignInModel, type SignInOptions } from './SignInModel';

export interface SignInWindowOptions extends SignInOptions {
  /** Key of a text. */
  errorMessage?: string;
  /** In debug builds: in place of the connector's logins. */
  socials?: string[];
}

/** What tells the sign-in windows apart. */
export interface SignInVariant {
  bundle: string;
  name: string;
  /** Keys of texts. */
  title: string;
  text: string;
  style: ReturnType<typeof defineSignInStyles>;
}

export function defineSignInStyles(name: string) {
  return defineStyles(name, {
    margin: 30,
    button: { width: 500, height: 110, margin: 20, padding: { top: 20, bottom: 30 } },
    text: { fontSize: 40, width: [640, 720, 720], margin: 20 },
  });
}

/** A picture, what an account is good for, and a button for each login on offer. */
export abstract class BaseSignIn extends VandrelWindow<[options?: SignInWindowOptions]> {
  readonly model: SignInModel;

  protected abstract get variant(): SignInVariant;

  constructor(options?: SignInWindowOptions) {
    super(options);
    this.model = new SignInModel(options);
    this.model.closeWindow = this.createListener(() => this.close());
    // Also a window that never got built, or that goes with its scene, owes its opener an answer.
    this.addCleaner(() => this.model.handleClose());
  }

  override listBundles(): string[] {
    return [this.variant.bundle, 'social_buttons'];
  }

  override onWindowLoaded(): void {
    const { errorMessage } = this._windowArgs[0] ?? {};
    const { bundle, name, title, text, style } = this.variant;
    const icon = new Spine(bundles[bundle]!.jsons.sign_in_icon_json!);
    icon.setAnimation(0, 'open', false);
    icon.addAnimation(0, 'idle', true);
    const rows = [
      icon,
      this.createText(text, FONTS.WINDOW_SMALL_TEXT!),
      errorMessage ? this.createText(errorMessage, FONTS.SMALL_TEXT_ERROR!) : undefined,
      this.createButtons(),
    ];
    const content = new Layout(rows, { direction: VERTICAL, margin: style.margin });
    super.onWindowLoaded({ name, title: Messages.get(title), content });
  }

  override onClose(): void {
    this.model.handleClose();
  }

  private createText(key: string, font: FontStyle): Node {
    const { fontSize, width } = this.variant.style.text;
    return createBalancedText(Messages.get(key), { ...font, size: fontSize }, forMode(width));
  }

  private createButtons(): Node {
    const { width, height, margin, padding } = this.variant.style.button;
    const sources =
      (vandrel.config.debugMode && this._windowArgs[0]?.socials) || connector.social.listAvailable();
    const multiSocials = sources.length > 1;
    const onSuccess = () => this.model.handleLoginClick();
    const buttons = sources.map(
      (source) => new LoginButton({ width, height, source, multiSocials, onSuccess }),
    );
    return new Layout(buttons, { direction: VERTICAL, margin, padding });
  }
}
