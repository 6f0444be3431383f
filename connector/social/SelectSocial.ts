import { connector } from '../core/connector';
import { PLUGIN_IDS, STATUS_CONNECTED, STATUS_DISCONNECTED, type Status } from '../core/constants';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { PluginsManager } from '../core/plugins/PluginsManager';
import { waitNoMore } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import { AndroidSocial } from './AndroidSocial';
import { type LoginOptions, Social } from './Social';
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

  override _connect(callback: StatusCallback): void {
    this.createSocials();
    const { socials } = this;
    const connectFirst = ([social, ...others]: Social[]): void => {
      if (!social) {
        const hasAnswer = Object.values(socials).some((one) => one.isConnected());
        callback(hasAnswer ? STATUS_CONNECTED : STATUS_DISCONNECTED);
        return;
      }
      const onAnswer = (status: Status = STATUS_DISCONNECTED) => {
        // A newer attempt has made socials of its own.
        if (socials !== this.socials) return;
        social.setStatus(status);
        social.onStatusChanged(status);
        const isFound = social.isConnected() && social.isLoggedIn();
        if (isFound) this.install(social);
        connectFirst(isFound ? [] : others);
      };
      social._connect(waitNoMore(parseInterval(PluginsManager.CONNECT_TIMEOUT), onAnswer));
    };
    connectFirst(Object.values(socials));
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
      if (isLoggedIn) {
        // It may have been too slow at the start, but it has answered now.
        social.setStatus(STATUS_CONNECTED);
        this.install(social);
        social.onLogin();
      }
      callback(isLoggedIn);
    });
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
