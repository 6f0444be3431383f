import { Journal } from '../../controls';
import type { HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

const SHOWN_MS = 6000;

/** Pages that the game opens outside of itself: the store, legal texts, the community. None of them exists here. */
export function links(phone: PhoneHost) {
  const opened = new Journal<string>('Opened');
  return {
    title: 'Links',
    controls: { opened },
    open(address: string): void {
      opened.add(address);
      phone.sheets.show({
        look: 'notification',
        title: 'The phone would open',
        text: address,
        buttons: { close: 'Close' },
        timeout: { ms: SHOWN_MS, button: 'close' },
      });
    },
  } satisfies HostPlugin;
}
