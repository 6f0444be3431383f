import { Choice } from '../../controls';
import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

declare module '../HostPlugin' {
  interface HostEvents {
    'YooKassaPayments.widgetClosed': undefined;
  }
}

/** Shows the payments server's page. What happens on it only the server knows. */
export function yooKassaWidget(phone: PhoneHost) {
  const outcome = new Choice('Next widget', ['ask', 'close']);
  return {
    title: 'YooKassa widget',
    controls: { outcome },
    methods: {
      'YooKassaPlugin.openWidget': ({ widgetUrl }: { widgetUrl: string }) => {
        phone.sheets.show(
          {
            look: 'page',
            title: 'Card payment',
            address: widgetUrl,
            buttons: { close: 'Close' },
            back: 'close',
            outcome: outcome.get(),
          },
          () => phone.send('YooKassaPayments.widgetClosed'),
        );
        return SUCCEEDED;
      },
    },
  } satisfies HostPlugin;
}
