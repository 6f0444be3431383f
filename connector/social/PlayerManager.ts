import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';
import { connector } from '../core/connector';
import { CODE_SUCCEED } from '../core/constants';
import type { Profile } from './Social';

/** The signed-in player's profile. Texts are empty until one has arrived; a sign-out keeps the last. */
export class PlayerManager {
  readonly bus = new ConnectorEventEmitter<{ ready: []; changed: [] }>();
  name = '';
  firstName = '';
  lastName = '';
  avatar = '';
  id = '';
  isReady = false;
  /** Whose profile this is. */
  private userId?: string;

  constructor() {
    connector._socialManager.whenConnected(() => this.refresh());
  }

  whenReady(callback: () => void): void {
    if (this.isReady) callback();
    else this.bus.once('ready', callback);
  }

  refresh(): void {
    const social = connector._socialManager.getPlugin();
    if (!social?.isLoggedIn()) return;
    const userId = connector.platform.getUserID();
    // The next player must not be greeted by the name of the last one, whose profile may be all that ever comes.
    if (userId !== this.userId) {
      Object.assign(this, { id: '', name: '', avatar: '', firstName: '', lastName: '', isReady: false });
    }
    this.userId = userId;
    social._aboutMe((code, profile) => {
      if (code === CODE_SUCCEED && profile && userId === this.userId) this.take(profile);
    });
  }

  private take(profile: Profile): void {
    const [id, name, avatar] = [toText(profile.id), toText(profile.name), toText(profile.avatar)];
    if (this.isReady && id === this.id && name === this.name && avatar === this.avatar) return;

    if (profile.currency) connector._paymentsManager.getPlugin()?.setCurrency(profile.currency);
    this.id = id;
    this.name = name;
    this.avatar = avatar;
    this.firstName = toText(profile.firstName);
    this.lastName = toText(profile.lastName);
    if (!this.isReady) {
      this.isReady = true;
      this.bus.trigger('ready');
    }
    this.bus.trigger('changed');
  }
}

function toText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}
