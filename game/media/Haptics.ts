import { bundles } from '../bundles/catalogue';
import { vandrel } from '../vandrel';

/** Milliseconds of one vibration; or of vibrations and the pauses between them in turn. */
export interface VibrationPattern {
  pattern: number | number[];
}

/** Vibrations, never so close together that they feel like a fault of the phone. */
export class Haptics {
  readonly minInterval = 120;
  lastTime = 0;

  static isAvailable(): boolean {
    return connector.platform.hasVibration();
  }

  /** False when the player or the last vibration forbids it. */
  apply(options: VibrationPattern): boolean {
    if (vandrel.settings.vibrate === false || !vandrel.config.vibration) return false;
    const now = performance.now();
    if (now - this.lastTime < this.minInterval) return false;
    this.lastTime = now;
    if (vandrel.config.debugMode && !Haptics.isAvailable()) playTick();
    // After the frame under the finger, which has no time for a call to the app.
    setTimeout(() => vibrate(options), 0);
    return true;
  }
}

function vibrate(options: VibrationPattern): void {
  try {
    connector.platform.vibrate(options);
  } catch {
    // A game that doesn't vibrate is still a game.
  }
}

/** On a developer's machine, which cannot tremble. */
function playTick(): void {
  const url = bundles.main?.urls.haptic_tick?.resolve()?.getUrl();
  if (typeof url === 'string') vandrel.audio.engine.playSound(url);
}
