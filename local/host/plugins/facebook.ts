import { Action, Listing } from '../../controls';
import { DAY_MS } from '../../servers/Clock';
import { type Answer, FAILED, type HostPlugin, type LateAnswer } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';
import { SignIn } from '../SignIn';
import type { Account } from '../settings';

/** Far fewer than the page asks for, so that three phones are enough to need paging. */
const PAGE_SIZE = 2;

/** An account has another id in the social network than on the phone. */
function toNetworkId({ userId }: Account): string {
  return `7${userId.slice(-15)}`;
}

/** The social network's kit. The player's friends are the owners of the other phones. */
export function facebook(phone: PhoneHost) {
  const appRequests = phone.openStore<true>('app-requests');
  const signIn = new SignIn(phone, {
    store: 'network-sign-in',
    // The page cannot ask for a new one silently.
    tokenLifeMs: 60 * DAY_MS,
    getId: toNetworkId,
    describe: (userID, accessToken) => ({ userID, accessToken, graphDomain: 'facebook' }),
  });

  function describeUser(id: string, account: Account) {
    const { name } = account;
    return { id, name, first_name: name, picture: { data: { url: signIn.getPhotoAddress(account) } } };
  }

  /** Under the ids that they play by, however they have signed in, so that their requests show their names. */
  const listFriends = (me: Account) =>
    phone
      .listPhones()
      .filter(({ name, account }) => name !== phone.name && account.userId !== me.userId)
      .map(({ account, playerId }) => describeUser(playerId ?? toNetworkId(account), account));

  function pageFriends(me: Account, start: number) {
    const friends = listFriends(me);
    const end = start + PAGE_SIZE;
    const paging = { cursors: { after: String(end) }, next: end < friends.length ? 'more' : undefined };
    return { data: friends.slice(start, end), paging };
  }

  function callGraph({
    apiMethod,
    httpMethod,
  }: {
    apiMethod: string;
    httpMethod: string;
  }): Answer | LateAnswer {
    const failure = signIn.failWithoutNetwork();
    if (failure) return failure;
    const me = signIn.account;
    if (!me) return FAILED;
    const [address = '', query] = apiMethod.split('?');
    const path = decodeURIComponent(address.replace(/^\/|\/$/g, ''));
    if (httpMethod === 'delete') {
      appRequests.delete(path);
      return { data: { success: true } };
    }
    if (path === 'me') return { data: describeUser(toNetworkId(me), me) };
    if (path === 'me/friends')
      return { data: pageFriends(me, Number(new URLSearchParams(query).get('after'))) };
    if (path === 'me/apprequests') return { data: { data: appRequests.list().map(([id]) => ({ id })) } };
    const friend = listFriends(me).find(({ id }) => id === path);
    return friend ? { data: friend } : FAILED;
  }

  return {
    title: 'Sign-in with the social network',
    controls: {
      ...signIn.controls,
      invite: new Action('Receive an invitation', {}, () => appRequests.set(String(Date.now()), true)),
      appRequests: new Listing('Invitations, deleted at a sign-in', () =>
        appRequests.list().map(([id]) => id),
      ),
    },
    signIn,
    methods: {
      'FacebookPlugin.init': () => signIn.answer(),
      'FacebookPlugin.login': () => signIn.ask('Sign in with the social network'),
      'FacebookPlugin.api': callGraph,
    },
  } satisfies HostPlugin;
}
