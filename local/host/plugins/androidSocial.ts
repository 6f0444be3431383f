import { type Answer, FAILED, type HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

const SIGNED_IN = 'signed-in';

export function androidSocial(phone: PhoneHost) {
  const store = phone.openStore<string>('sign-in');
  const { userId, accessToken, name } = phone.account;
  const isSignedIn = () => store.get(SIGNED_IN) !== undefined;
  const answerAccount = (): Answer => (isSignedIn() ? { data: { userId, accessToken } } : FAILED);

  return {
    methods: {
      'AndroidSocialPlugin.refresh': answerAccount,
      'AndroidSocialPlugin.login': () => {
        store.set(SIGNED_IN, userId);
        return answerAccount();
      },
      'AndroidSocialPlugin.aboutMe': () =>
        isSignedIn() ? { data: { id: userId, name, firstName: name } } : FAILED,
    },
  } satisfies HostPlugin;
}
