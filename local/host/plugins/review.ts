import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

const SHOWN_MS = 6000;

/** The store never tells whether the player has rated, so the answer does not wait for them. */
export function review(phone: PhoneHost) {
  return {
    methods: {
      'ReviewPlugin.requestReview': () => {
        phone.sheets.show({
          look: 'notification',
          title: 'The store asks: do you like Quillery?',
          text: '☆ ☆ ☆ ☆ ☆',
          buttons: { close: 'Not now' },
          timeout: { ms: SHOWN_MS, button: 'close' },
        });
        return SUCCEEDED;
      },
    },
  } satisfies HostPlugin;
}
