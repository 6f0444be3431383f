import { EventEmitter } from '../core/EventEmitter';

interface ShadowEvents {
  show: [delayed: unknown];
  hide: [slow: unknown];
  moveUp: [];
  moveDown: [];
}

/** Asks for the dark layer behind windows. Each scene has a `ShadowLayer` that hears it. */
export class ShadowModel extends EventEmitter<ShadowEvents> {
  /** `delayed` waits first, so that what is ready soon never darkens the scene. */
  show(delayed?: unknown): void {
    this.trigger('show', delayed);
  }

  hide(slow?: unknown): void {
    this.trigger('hide', slow);
  }

  /** Above the windows. */
  moveUp(): void {
    this.trigger('moveUp');
  }

  /** Just under the windows. */
  moveDown(): void {
    this.trigger('moveDown');
  }
}
