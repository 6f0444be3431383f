import { connector } from '../core/connector';
import { BaseSender, type Push } from './BaseSender';

/** Lets a debug build plan where nothing can be sent. */
export class FakeSender extends BaseSender {
  static isApplicable(): boolean {
    return Boolean(connector.config.debugMode);
  }

  send({ id, title, message }: Push): boolean {
    return Boolean(title && message) || this.refuse(`empty fake push - ${id}`);
  }
}
