import { connector } from '../core/connector';
import { PLUGIN_IDS, STATUS_CONNECTED, STATUS_DISCONNECTED } from '../core/constants';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { AndroidSocial } from './AndroidSocial';
import { type LoginOptions, type SignInAnswer, Social } from './Social';
import { WebViewFacebook } from './WebViewFacebook';

/** Offers several logins side by side, and gives its place to the one that the player signs in with. */
export class SelectSocial extends Social {
  socials: Record<string, Social> = {};
  installedSocial?: Social;

  constructor() {
    super(PLUGIN_IDS.MULTI_SOCIAL);
  }

  /** A guest may choose; whoever has an account is offered only the login that leads back to it. */
  createSocials(): void {
    this.onRemoved();
    const id = connector.platform.getUserID();
    const isGuest = connector.platform.withTmpID();
    const isAndroid = AndroidSocial.isAndroidUserId(id);
    const socials: Social[] = [];
    if (isAndroid || (isGuest && AndroidSocial.isAvailable())) socials.push(new AndroidSocial());
    if (!isAndroid) socials.push(new WebViewFacebook());
    this.socials = Object.fromEntries(socials.map((social) => [social.pluginName, social]));
    console.log(`SelectSocial.createSocials - ${id} - ${Object.keys(this.socials).join(',')}`);
  }

  /** Asks all at once, since each may take long. The first on offer that knows the player counts. */
  override _connect(callback: StatusCallback): void {
    this.createSocials();
    const { socials } = this;
    const all = Object.values(socials);
    const settle = () => {
      // A newer attempt has made socials of its own, or the player has signed in meanwhile.
      if (socials !== this.socials || this.installedSocial) return;
      const first = all.find((social) => !social.isConnected() || social.isLoggedIn());
      if (first && !first.isConnected()) return;
      if (first) {
        first.onStatusChanged(STATUS_CONNECTED);
        this.install(first);
      }
      callback(STATUS_CONNECTED);
    };
    for (const social of all) {
      social._connect(() => {
        social.setStatus(STATUS_CONNECTED);
        settle();
      });
    }
  }

  /** For whoever has an account, and so only one login on offer. */
  override refresh(done: (answer: SignInAnswer) => void): void {
    const [social] = Object.values(this.socials);
    if (!social) {
      done('unknown');
      return;
    }
    social.refresh((answer) => {
      if (social.isLoggedIn() && !this.installedSocial) this.adopt(social);
      done(answer);
    });
  }

  /** Without a source, with the first login on offer. */
  override login(callback: (isLoggedIn: boolean) => void, options?: LoginOptions): void {
    const social = this.socials[options?.source ?? this.listAvailable()[0] ?? ''];
    if (!social) {
      callback(false);
      return;
    }
    social._login(() => {
      const isLoggedIn = social.isLoggedIn();
      console.log(isLoggedIn ? 'SelectSocial.login success' : 'SelectSocial.login fail');
      if (isLoggedIn) this.adopt(social);
      callback(isLoggedIn);
    });
  }

  private adopt(social: Social): void {
    // It may have been too slow at the start, but it has answered now.
    social.setStatus(STATUS_CONNECTED);
    // The phone may have named its own account while the player was choosing one.
    if (this.installedSocial !== social) this.install(social);
    social.onLogin();
  }

  install(social: Social): void {
    this.installedSocial = social;
    // Its removal is no answer: a start that took it for one would ask the server before there is a token.
    this.setStatus(STATUS_DISCONNECTED);
    connector._socialManager.installPlugins([social]);
  }

  override onRemoved(): void {
    for (const social of Object.values(this.socials)) if (social !== this.installedSocial) social.onRemoved();
  }

  override listAvailable(): string[] {
    return Object.keys(this.socials).sort();
  }
}
