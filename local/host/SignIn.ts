import { Action, Choice, Listing } from '../controls';
import type { Store } from '../Store';
import { issueToken, readToken } from '../tokens';
import { type Answer, FAILED, type LateAnswer } from './HostPlugin';
import type { PhoneHost } from './PhoneHost';
import { type Account, createAccount } from './settings';

const CANCELLED: Answer = { code: 2, data: {} };
const KEY = 'account';
const OWN = 'own account';
const PLATFORM_PATIENCE_MS = 15_000;

interface SignedIn extends Account {
  accessToken?: string;
}

/** In what one platform differs from another. */
interface Platform {
  /** Name of its store on the phone. */
  store: string;
  /** An hour when absent. */
  tokenLifeMs?: number;
  getId(account: Account): string;
  /** What the page is told of an account. */
  describe(id: string, accessToken: string): object;
}

/** What both logins of the phone share: the question which account, and the memory of the answer. */
export class SignIn {
  private readonly store: Store<SignedIn>;
  readonly controls = {
    outcome: new Choice('Next sign-in', ['ask', OWN, 'cancel']),
    account: new Listing('Signed in as', () => this.listAccount()),
    signOut: new Action('Sign out', {}, () => this.store.delete(KEY)),
  };

  constructor(
    private readonly phone: PhoneHost,
    private readonly platform: Platform,
  ) {
    this.store = phone.openStore(platform.store, { endsWithApp: true });
  }

  get account(): Account | undefined {
    return this.store.get(KEY);
  }

  private listAccount(): string[] {
    const { name = 'nobody', accessToken } = this.store.get(KEY) ?? {};
    const end = accessToken && new Date(readToken(accessToken).end).toISOString();
    return [end ? `${name}, with a token until ${end}` : name];
  }

  /** A success also when nobody is signed in: a failure means that the phone cannot tell. */
  answer(): Answer | LateAnswer {
    return this.failWithoutNetwork() ?? this.describeAccount();
  }

  /** Undefined while the platform can be reached. */
  failWithoutNetwork(): Answer | LateAnswer | undefined {
    const { network } = this.phone.handset;
    if (network === 'online') return undefined;
    if (network === 'offline') return FAILED;
    return (reply) => setTimeout(() => reply(FAILED), PLATFORM_PATIENCE_MS);
  }

  private describeAccount(): Answer {
    const account = this.store.get(KEY);
    if (!account) return { data: {} };
    const { platform } = this;
    const id = platform.getId(account);
    const accessToken = issueToken(id, platform.tokenLifeMs, account.accessToken);
    if (accessToken !== account.accessToken) this.store.set(KEY, { ...account, accessToken });
    return { data: platform.describe(id, accessToken) };
  }

  getPhotoAddress({ name }: Account): string {
    return `${this.phone.handset.findServers()}/photos/${encodeURIComponent(name)}`;
  }

  /** By the name of the phone that the account belongs to. */
  signInAs(phoneName: string): void {
    this.store.set(KEY, { ...this.store.get(KEY), ...createAccount(phoneName) });
  }

  /** Offers the owner's account and those of the other phones: with one of them, this is its second phone. */
  ask(title: string): Answer | LateAnswer {
    const { phone } = this;
    const failure = this.failWithoutNetwork();
    if (failure) return failure;
    const others = phone.listPhones().filter(({ name }) => name !== phone.name);
    const buttons: Record<string, string> = {
      [OWN]: phone.account.name,
      ...Object.fromEntries(others.map(({ name, account }) => [`@${name}`, account.name])),
      cancel: 'Cancel',
    };
    const outcome = this.controls.outcome.get();
    return (reply) =>
      phone.sheets.show(
        { look: 'dialog', title, text: 'Choose an account', buttons, back: 'cancel', outcome },
        (button) => {
          if (button !== 'cancel') this.signInAs(button === OWN ? phone.name : button.slice(1));
          reply(button === 'cancel' ? CANCELLED : this.describeAccount());
        },
      );
  }
}
