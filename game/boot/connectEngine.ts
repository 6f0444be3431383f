import { hooks } from '#engine';
import { vandrel } from '../vandrel';

/** Tells the engine what only the game knows. */
export function connectEngine(): void {
  hooks.debugMode = () => Boolean(vandrel.config.debugMode);
  hooks.graphicsInfo = () => {
    // There are no facts before start-up has made the services.
    const isKnown = vandrel.info && connector.info.isNative && connector.info.os === connector.OS_ANDROID;
    return isKnown ? JSON.stringify(vandrel.info.data) : undefined;
  };
}
