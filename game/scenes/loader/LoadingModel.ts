import { EventEmitter } from '../../core/EventEmitter';

/** Asks for the spinner of the running scene. */
export class LoadingModel extends EventEmitter<{ show: []; hide: [] }> {
  show(): void {
    this.trigger('show');
  }

  hide(): void {
    this.trigger('hide');
  }
}
