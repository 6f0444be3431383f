/*
 * Plays the device itself: its network, its screen and the calls that concern the whole app.
 * Changes on the panel reach the phone through the onChange handlers, while onStart applies what
 * is already chosen when the phone starts.
 */
import { Choice } from '../../controls';
import { NETWORKS } from '../Handset';
import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

const NOTCH = { top: 44, bottom: 24, left: 0, right: 0 };
const NO_NOTCH = { top: 0, bottom: 0, left: 0, right: 0 };

export function platform(phone: PhoneHost) {
  const network = new Choice('Network', NETWORKS);
  network.onChange((state) => phone.handset.setNetwork(state));
  const screen = new Choice('Screen', ['plain', 'with a notch']);
  screen.onChange((kind) => phone.setSafePadding(kind === 'plain' ? NO_NOTCH : NOTCH));

  return {
    title: 'Device',
    controls: { network, screen },
    // Only choices that differ from the plain state need work here. The padding is written
    // straight into the settings, where getAppSettings finds it, without going through
    // setSafePadding.
    onStart() {
      if (network.get() !== 'online') phone.handset.setNetwork(network.get());
      if (screen.get() === 'with a notch') phone.settings.safePadding = NOTCH;
    },
    methods: {
      'AndroidPlatformPlugin.getAppSettings': () => {
        // Takes the attribution and store version out of the answer; other plugins give them to
        // the page.
        const { attribution, storeVersion, ...settings } = phone.settings;
        return { data: settings };
      },
      'AndroidPlatformPlugin.closeApplication': () => {
        phone.setForeground(false);
        return SUCCEEDED;
      },
      'AndroidPlatformPlugin.vibrate': ({ pattern }: { pattern: number | number[] }) => {
        phone.handset.vibrate(pattern);
        return SUCCEEDED;
      },
    },
  } satisfies HostPlugin;
}
