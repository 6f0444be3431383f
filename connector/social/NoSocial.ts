import { PLUGIN_IDS } from '../core/constants';
import { Social } from './Social';

/** Where nobody signs in. It connects all the same, since the game waits for the answer. */
export class NoSocial extends Social {
  constructor() {
    super(PLUGIN_IDS.NONE);
  }
}
