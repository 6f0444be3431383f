import { SOURCES } from '../constants';
import { AndroidBase } from './AndroidBase';

/** The same app from the Russian store, where nobody signs in. */
export class Rustore extends AndroidBase {
  constructor() {
    super(SOURCES.RUSTORE);
  }

  override getLocalStoragePrefix(): string {
    return '_nosocial';
  }

  override getAccessToken(): string {
    return SOURCES.RUSTORE;
  }

  override loadUserId(): boolean {
    const isNew = super.loadUserId();
    // Earlier releases took an empty advertising id for the player's, so that many players shared one save.
    if (this.getUserID()?.startsWith('0000')) this.setUserID(this.generateTmpId());
    return isNew;
  }
}
