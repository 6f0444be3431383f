import { EventEmitter } from '../../core/EventEmitter';

const TYPES = { Normal: 100, Warning: 101, Congrats: 102 } as const;

export type ExclamationType = (typeof TYPES)[keyof typeof TYPES];

/** Asks the level's scene for a big word of praise. */
export class Exclamation extends EventEmitter<{
  show: [key: string, type: ExclamationType, callback?: () => void];
  hide: [];
}> {
  static readonly Types = TYPES;

  show(key: string, type: ExclamationType = TYPES.Normal, callback?: () => void): void {
    this.trigger('show', key, type, callback);
  }

  remove(): void {
    this.trigger('hide');
  }

  /** Keys of texts to choose from. */
  getCongratulations(): string[] {
    return ['congratulations'];
  }
}
