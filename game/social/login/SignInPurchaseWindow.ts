import { BaseSignIn, defineSignInStyles, type SignInVariant } from './BaseSignIn';

const VARIANT: SignInVariant = {
  bundle: 'sign_in_purchase_window',
  name: 'signinpurchasewindow',
  title: 'SignInPurchaseWindow.title',
  text: 'SignInPurchaseWindow.text1',
  style: defineSignInStyles('SignInPurchaseWindow'),
};

/** Asks for an account before a purchase that needs one. */
export class SignInPurchaseWindow extends BaseSignIn {
  protected override get variant(): SignInVariant {
    return VARIANT;
  }
}
