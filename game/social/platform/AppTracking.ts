import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';

/** The permission that some systems ask before an app may recognise the player in other apps. */
export class AppTracking {
  static readonly PERMISSIONS = { NOT_DETERMINED: 0, RESTRICTED: 1, DENIED: 2, AUTHORIZED: 3 } as const;

  static isApplicable(): boolean {
    return connector.platform.oneOf(connector.IOS, connector.MACOS);
  }

  constructor() {
    connector.platform.subscribeNative('AppTracking', (event) => {
      console.log(`AppTracking.onNativeEvent - ${event}`);
      if (event === 'inactiveState') log('inactive');
    });
  }

  askPermission(done: () => void): void {
    if (!AppTracking.isApplicable()) {
      done();
      return;
    }
    connector.platform.callNative('AppTrackingPlugin.askPermissions', (_code, { value }) => {
      console.log(`AppTracking.askPermission - ${value}`);
      log(value);
      done();
    });
  }
}

function log(state: string | number): void {
  vandrel.metrics.logEvent(vandrelEvents.STATS.APP_TRACKING + state);
}
