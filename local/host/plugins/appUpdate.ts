/*
 * Answers the page's version check with the store's version or, without one, the running version.
 */
import type { HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

export function appUpdate({ settings, handset }: PhoneHost) {
  return {
    methods: {
      'AppUpdatePlugin.checkLatestVersion': () => ({
        data: { version: settings.storeVersion ?? handset.findRunningVersion() },
      }),
    },
  } satisfies HostPlugin;
}
