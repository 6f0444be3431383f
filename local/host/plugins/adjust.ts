import type { HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

export function adjust({ settings }: PhoneHost) {
  return {
    methods: { 'AdjustPlugin.getAttribution': () => ({ data: settings.attribution }) },
  } satisfies HostPlugin;
}
