import { vi } from 'vitest';
import { WebViewFacebook } from '../../../../connector/social/WebViewFacebook';
import { type Answer, FAILED, type LateAnswer } from '../../../../local/host/HostPlugin';
import type { SignIn } from '../../../../local/host/SignIn';
import { MakersServers } from '../../../../local/servers/MakersServers';
import { version } from '../../../../package.json';
import type { App } from '../../../testing/startGame';
import { isGuest, isNewPhone, networkOf, phoneOf, type Row, serverOf } from './signInRows';

const SHEET_MS = 2000;
const SYNC_PATHS = /\/(new)?sync\//;

/** The phone's sign-in, the network and the maker's servers. All is well until the row's moment. */
export class SignInWorld {
  readonly servers = new MakersServers({ version });
  /** How often the phone was asked who is signed in since the moment. */
  asked = 0;
  private beginning?: number;
  private signIn!: SignIn;
  private hasSignedIn = false;

  constructor(private readonly row: Row) {
    if (row.player.endsWith('without Facebook'))
      vi.spyOn(WebViewFacebook, 'isAvailable').mockReturnValue(false);
    const { servers } = this;
    const answer = servers.answer.bind(servers);
    servers.answer = (request) => {
      const { refusal, failure = 0, untilMs = 0 } = serverOf(row);
      const isHit = failure === 503 || SYNC_PATHS.test(request.path);
      if (isHit && this.ms < untilMs) return { status: failure };
      const reply = answer(request);
      return reply.status === 403 ? { ...reply, status: refusal } : reply;
    };
    servers.faults.take = (path) => {
      const { kind, answerMs = 0, configurationMs = answerMs } = this.network;
      if (kind === 'fails') return { kind: 'cut' };
      return { kind: 'stall', ms: path.includes('/config.json') ? configurationMs : answerMs };
    };
  }

  /** Since the moment; not a number before. */
  get ms(): number {
    return this.beginning === undefined ? Number.NaN : Math.max(0, Date.now() - this.beginning);
  }

  private get network(): ReturnType<typeof networkOf> {
    const network = networkOf(this.row);
    return this.ms < (network.untilMs ?? Number.POSITIVE_INFINITY) ? network : {};
  }

  /** Before each start. */
  equip(app: App): void {
    const { androidSocial, facebook } = app.phone.plugins;
    const { signIn } = this.row.player === 'Facebook account' ? facebook : androidSocial;
    this.signIn = signIn;
    if (!isGuest(this.row)) signIn.signInAs('');
    if (isNewPhone(this.row)) this.begin();
    this.update(app);
    const answer = signIn.answer.bind(signIn);
    signIn.answer = () => (this.beginning === undefined ? answer() : this.disturb(answer));
    signIn.ask = () =>
      signIn.failWithoutNetwork() ??
      ((reply) =>
        setTimeout(() => {
          this.signInToPhone();
          reply(answer() as Answer);
        }, SHEET_MS));
  }

  begin(time = Date.now()): void {
    this.beginning = time;
  }

  /** From time to time. */
  update({ phone }: App): void {
    const { kind = 'online' } = this.network;
    phone.handset.setNetwork(kind === 'fails' ? 'online' : kind);
  }

  /** With the account that the phone has. */
  signInToPhone(): void {
    this.hasSignedIn = true;
    this.signIn.signInAs(this.row.phone === 'has another account' ? 'anna' : '');
  }

  /** What comes of the phone's own answer. */
  private disturb(answer: () => Answer | LateAnswer): Answer | LateAnswer {
    this.asked++;
    const { phone } = this.row;
    const { failures = 0, fails, answerMs, untilMs = Number.POSITIVE_INFINITY } = phoneOf(this.row);
    const { kind } = this.network;
    if (kind === 'fails') return FAILED;
    if (kind || this.hasSignedIn) return answer();
    if (this.asked <= failures || (fails && this.ms < untilMs))
      return answerMs ? (reply) => setTimeout(reply, answerMs, FAILED) : FAILED;
    if (phone.startsWith('says nobody')) return { data: {} };
    if (phone === 'has another account') this.signIn.signInAs('anna');
    const { data } = answer() as { data: object };
    if (phone === 'has an ended token') return { data: { ...data, accessToken: 'ended' } };
    return answerMs ? (reply) => setTimeout(reply, answerMs, { data }) : { data };
  }
}
