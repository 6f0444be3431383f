import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

export function messages(_phone: PhoneHost) {
  return {
    methods: { 'MessagesPlugin.inviteFriends': () => SUCCEEDED },
  } satisfies HostPlugin;
}
