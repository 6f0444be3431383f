import { BaseSignIn, defineSignInStyles, type SignInVariant } from './BaseSignIn';

const VARIANT: SignInVariant = {
  bundle: 'sign_in_viral_window',
  name: 'signinviralwindow',
  title: 'SignInViralWindow.title',
  text: 'SignInViralWindow.text1',
  style: defineSignInStyles('SignInViralWindow'),
};

/** Asks for an account before friends, sharing and invitations. */
export class SignInViralWindow extends BaseSignIn {
  protected override get variant(): SignInVariant {
    return VARIANT;
  }
}
