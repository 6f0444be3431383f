import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

export function review(_phone: PhoneHost) {
  return {
    methods: { 'ReviewPlugin.requestReview': () => SUCCEEDED },
  } satisfies HostPlugin;
}
