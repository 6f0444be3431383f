import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { BaseSignIn, defineSignInStyles, type SignInVariant } from './BaseSignIn';

const VARIANT: SignInVariant = {
  bundle: 'sign_in_window',
  name: 'signinwindow',
  title: 'SignInWindow.title',
  text: 'SignInWindow.text1',
  style: defineSignInStyles('SignInWindow'),
};

/** Asks for an account to save the progress in, or to fetch it from. */
export class SignInWindow extends BaseSignIn {
  protected override get variant(): SignInVariant {
    return VARIANT;
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded();
    if (!this.model.restoreProgress) return;
    // Above the button that has opened it, which itself stands above the windows.
    this.setLocalZOrder(WindowComponent.WINDOWS_ZORDER + 9);
    this._setGlobalZOrder(true);
  }
}
