import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

/** The app sees what the page writes to its console, and keeps the last lines for error reports. */
export function hostConsole({ handset }: PhoneHost) {
  return {
    methods: {
      'ConsolePlugin.getLastConsoleMessages': () => ({
        data: { consoleMessages: handset.consoleLines.join('\n') },
      }),
      'ConsolePlugin.log': () => SUCCEEDED,
      'ConsolePlugin.warn': () => SUCCEEDED,
      'ConsolePlugin.debug': () => SUCCEEDED,
      'ConsolePlugin.info': () => SUCCEEDED,
      'ConsolePlugin.error': () => SUCCEEDED,
    },
  } satisfies HostPlugin;
}
