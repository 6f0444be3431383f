/*
 * Lets the page sign in with the phone's account. SignIn holds the account and gives the answers
 * to refresh and login, while aboutMe reads that same account directly.
 */
import { FAILED, type HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';
import { SignIn } from '../SignIn';

export function androidSocial(phone: PhoneHost) {
  const signIn = new SignIn(phone, {
    store: 'device-sign-in',
    getId: ({ userId }) => userId,
    describe: (userId, accessToken) => ({ userId, accessToken }),
  });
  return {
    title: "Sign-in with the phone's account",
    controls: signIn.controls,
    signIn,
    methods: {
      'AndroidSocialPlugin.refresh': () => signIn.answer(),
      'AndroidSocialPlugin.login': () => signIn.ask('Sign in to Quillery'),
      'AndroidSocialPlugin.aboutMe': () => {
        // Without a signed-in account there is no profile to build, so the call fails instead of
        // answering with empty fields.
        if (!signIn.account) return FAILED;
        const { userId, name } = signIn.account;
        return {
          data: { id: userId, name, firstName: name, avatar: signIn.getPhotoAddress(signIn.account) },
        };
      },
    },
  } satisfies HostPlugin;
}
