import { connector } from '../core/connector';
import type { CodeCallback, ShareData } from '../core/platform/Platform';

interface ShareChannel {
  needsLogin: boolean;
  isAvailable(): boolean;
  share(data: ShareData, callback: CodeCallback): void;
}

const findPlatform = () => connector._platformManager.getPlugins().find((plugin) => plugin.isConnected());
const findSocial = () => connector._socialManager.getPlugins().find((plugin) => plugin.isConnected());

/** The first that is available is the default. */
export const SHARE_CHANNELS = {
  /** The device's share sheet. */
  shareNative: {
    needsLogin: false,
    isAvailable: () => findPlatform()?.isShareSupported() ?? false,
    share: (data, callback) => connector._platformManager.getPlugin()!.shareNative(data, callback),
  },
  share: {
    needsLogin: true,
    isAvailable: () => findSocial()?.isShareSupported() ?? false,
    share: (data, callback) => connector._socialManager.getPlugin()!.share(data, callback),
  },
  invite: {
    needsLogin: true,
    isAvailable: () => findSocial()?.isInviteSupported() ?? false,
    share: (data, callback) => connector._socialManager.getPlugin()!.invite(data, callback),
  },
} satisfies Record<string, ShareChannel>;

export type ShareChannelName = keyof typeof SHARE_CHANNELS;
