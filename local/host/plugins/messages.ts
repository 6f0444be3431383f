/*
 * Stands in for the phone's share sheet: the page's invitation opens a dialog, and the reply waits
 * for its button. Cancelling or going back fails the call.
 */
import { Choice } from '../../controls';
import { FAILED, type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

export function messages(phone: PhoneHost) {
  const outcome = new Choice('Next share', ['ask', 'send', 'cancel']);
  return {
    title: 'Share sheet',
    controls: { outcome },
    methods: {
      'MessagesPlugin.inviteFriends':
        ({ title, message, link }: { title: string; message?: string; link?: string }) =>
        (reply) => {
          // Missing or empty parts are dropped, so a link alone gets no space in front.
          const text = [message, link].filter(Boolean).join(' ');
          const buttons = { send: 'Send', cancel: 'Cancel' };
          phone.sheets.show(
            { look: 'dialog', title, text, buttons, back: 'cancel', outcome: outcome.get() },
            (button) => reply(button === 'send' ? SUCCEEDED : FAILED),
          );
        },
    },
  } satisfies HostPlugin;
}
