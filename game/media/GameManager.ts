import { director } from '#engine';
import { EventEmitter } from '../core/EventEmitter';
import { vandrel } from '../vandrel';
import { isInstantOnIos } from './Audio';

/** Stops time and sound while the app is in the background. Raises "pause" and "resume". */
export class GameManager extends EventEmitter<{ pause: []; resume: [] }> {
  constructor() {
    super();
    connector.platform.on('pause', () => this.pause());
    connector.platform.on('resume', () => this.resume());
    // The app may have gone to the background before anybody listened.
    if (connector.platform.isPaused) this.pause();
  }

  pause(): void {
    if (director.isPaused() || vandrel.gameModes.noGamePause || isInstantOnIos()) return;
    console.log('pause game');
    director.pause();
    // Sound is made later than this service.
    vandrel.audio?.pause();
    this.trigger('pause');
  }

  resume(): void {
    vandrel.audio.resumeAudioContext();
    if (!director.isPaused() || vandrel.gameModes.noGamePause) return;
    console.log('resume game');
    director.resume();
    vandrel.audio.resume();
    this.trigger('resume');
  }
}
