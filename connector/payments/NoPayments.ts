/*
 * Reports itself as disabled as soon as it is connected, and inherits operations from `Payments`
 * that sell nothing.
 */
import { PLUGIN_IDS, STATUS_DISABLED } from '../core/constants';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { Payments } from './Payments';

/** Where nothing can be bought. */
export class NoPayments extends Payments {
  constructor() {
    super(PLUGIN_IDS.NONE);
  }

  override _connect(callback: StatusCallback): void {
    callback(STATUS_DISABLED);
  }
}
