/*
 * A button that signs the player in through one social source, and the choice of its look.
 * `settingsFor` prepares the settings before the base class is built, and a click runs through
 * `onClicked` to `login`, which hands the answer to the caller's callbacks. The button is disabled
 * from the click until that answer comes.
 */
import { CallFunc, DelayTime, easeBackInOut, type FrameHandle, ScaleTo, Sequence, Sprite } from '#engine';
import { bundles } from '../bundles/catalogue';
import { Messages } from '../bundles/Messages';
import { defineStyles } from '../ui/styles/styles';
import { Button, type ButtonSettings } from '../ui/widgets/Button';
import { vandrel } from '../vandrel';

/**
 * Runs while the style table below is built, when the module loads. A picture that is undefined
 * then leaves its source with the ordinary look.
 */
const image = (name: string): FrameHandle | undefined => bundles.social_buttons?.frames[name];

const STYLE = defineStyles('LoginButton', {
  width: 200,
  height: 110,
  customHeight: 100,
  /** A sign for the source, before the text. */
  icon: { image: {} as Record<string, FrameHandle | undefined> },
  /** Sources whose sign-in picture is prescribed: it takes the place of any other look. */
  content: {
    android: image('google_sign_in'),
    facebook: image('facebook_sign_in'),
    microsoft: image('facebook_sign_in'),
  } as Record<string, FrameHandle | undefined>,
});

export interface LoginButtonOptions extends Pick<ButtonSettings, 'type' | 'width' | 'height' | 'content'> {
  text?: string;
  source?: string;
  /** One of several buttons for different sources. */
  multiSocials?: boolean;
  onSuccess?: () => void;
  onFailure?: () => void;
}

/** Signs the player in through the social network of the platform. Its window needs the bundle `social_buttons`. */
export class LoginButton extends Button {
  constructor(private readonly loginOptions: LoginButtonOptions = {}) {
    // `this` may not be used before `super` returns. The arrow function reads it only on a click,
    // and the options are passed as the parameter because the field is not set yet.
    super(settingsFor(loginOptions, () => this.onClicked()));
    this.name = `login-${sourceOf(loginOptions)}`;
  }

  static getIcon(source: string): FrameHandle | undefined {
    return STYLE.icon.image[source];
  }

  getText(): string {
    return textFor(this.loginOptions);
  }

  /**
   * Without a connection the player only gets a notice, and the button stays enabled for another
   * try.
   */
  onClicked(): void {
    if (!connector.social.isConnected()) {
      vandrel.notification.create(Messages.get('SocialManager.Initialization'));
      return;
    }
    this.disable();
    if (!this.loginOptions.multiSocials || !connector.info.isNative) {
      this.login();
      return;
    }
    // An animation still running would work against the scale set here.
    this.stopAllActions();
    this.setScale(0.95);
    // The sign-in page of the system covers the game at once: the press is shown first.
    const back = new ScaleTo(0.15, 1).easing(easeBackInOut());
    // The sign-in is itself a step of the action, 0.05 seconds after the press. Stopping the
    // button's actions before that would leave it disabled, with no answer to come.
    const login = new CallFunc(() => this.login());
    this.runAction(new Sequence(new DelayTime(0.05), login, back));
  }

  private login(): void {
    const { onSuccess, onFailure } = this.loginOptions;
    // On a failure the caller is told before `SocialManager`. The button is enabled last, after
    // either outcome.
    const answer = (success: boolean) => {
      if (success) onSuccess?.();
      else {
        onFailure?.();
        vandrel.SocialManager.onFailedLogin();
      }
      this.enable();
    };
    vandrel.SocialManager.login(answer, { source: sourceOf(this.loginOptions) });
  }
}

/**
 * Without a source of its own the button uses that of the platform.
 */
function sourceOf({ source }: LoginButtonOptions): string {
  return source ?? connector.info.source;
}

/**
 * The `%%` marks the place of the icon and must match the key under `icons` in `settingsFor`.
 */
function textFor(options: LoginButtonOptions): string {
  const icon = LoginButton.getIcon(sourceOf(options)) ? '%% ' : '';
  return icon + Messages.get(options.text ?? 'SignIn');
}

/**
 * A prescribed picture comes first, then the caller's content, then the text with its icon. For
 * `android` with a picture, the caller's type, content, text and height are passed over: the
 * height is 100 even if 110 was asked for, and only the width is kept.
 */
function settingsFor(options: LoginButtonOptions, onClicked: () => void): ButtonSettings {
  const { type, width = STYLE.width, height = STYLE.height, content } = options;
  const source = sourceOf(options);
  const prescribed = STYLE.content[source];
  if (prescribed) {
    const { sign_in_button_png, sign_in_button_on_png } = bundles.buttons?.frames ?? {};
    return {
      type: {
        button_png: sign_in_button_png,
        button_on_png: sign_in_button_on_png,
        button_off_png: sign_in_button_png,
        keepRadius: false,
      },
      width,
      height: STYLE.customHeight,
      content: new Sprite(prescribed),
      onClicked,
    };
  }
  const icon = LoginButton.getIcon(source);
  if (content) return { type, width, height, content, onClicked };
  return { type, width, height, text: textFor(options), icons: icon && { '%%': icon }, onClicked };
}
