import { Action, Choice, Listing } from '../controls';
import type { Store } from '../Store';
import type { Answer, LateAnswer } from './HostPlugin';
import type { PhoneHost } from './PhoneHost';
import { type Account, createAccount } from './settings';

const CANCELLED: Answer = { code: 2, data: {} };
const KEY = 'account';
const OWN = 'own account';

/** What both logins of the phone share: the question which account, and the memory of the answer. */
export class SignIn {
  private readonly store: Store<Account>;
  readonly controls = {
    outcome: new Choice('Next sign-in', ['ask', OWN, 'cancel']),
    account: new Listing('Signed in as', () => [this.account?.name ?? 'nobody']),
    signOut: new Action('Sign out', {}, () => this.store.delete(KEY)),
  };

  constructor(
    private readonly phone: PhoneHost,
    storeName: string,
    /** What the page is told of an account. */
    private readonly describe: (account: Account) => object,
  ) {
    this.store = phone.openStore(storeName, { endsWithApp: true });
  }

  get account(): Account | undefined {
    return this.store.get(KEY);
  }

  /** A success also when nobody is signed in: a failure would mean that the phone cannot tell. */
  answer(): Answer {
    return { data: this.account ? this.describe(this.account) : {} };
  }

  getPhotoAddress({ name }: Account): string {
    return `${this.phone.handset.findServers()}/photos/${encodeURIComponent(name)}`;
  }

  /** By the name of the phone that the account belongs to. */
  signInAs(phoneName: string): void {
    this.store.set(KEY, createAccount(phoneName));
  }

  /** Offers the owner's account and those of the other phones: with one of them, this is its second phone. */
  ask(title: string): LateAnswer {
    const { phone } = this;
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
          reply(button === 'cancel' ? CANCELLED : this.answer());
        },
      );
  }
}
