import { vandrel } from '../vandrel';

const SCHEME = 'remoteconfig://';
const ATTEMPTS = 3;

export type ConfigTable = Record<string, unknown>;

/**
 * A table that ships with the game and may be replaced, once a run, by a newer copy from the server. The address of
 * that copy stands in the table itself.
 */
export class RemoteConfig {
  json: ConfigTable;
  remote?: string;
  fetching = false;
  fetched = false;
  private waiting: (() => void)[] = [];

  constructor(shipped: ConfigTable) {
    this.json = shipped;
    const canFetch = connector.config.remoteConfigURL && !vandrel.flags.norest;
    if (RemoteConfig.isApplicable(shipped) && canFetch) this.remote = shipped.remote;
  }

  static isApplicable(table?: ConfigTable): table is ConfigTable & { remote: string } {
    return typeof table?.remote === 'string' && table.remote.startsWith(SCHEME);
  }

  getJson(): ConfigTable {
    return this.json;
  }

  initialize(callback: () => void): void {
    callback();
  }

  fetch(callback: () => void): void {
    if (!this.remote || this.fetched) {
      callback();
      return;
    }
    this.waiting.push(callback);
    if (this.fetching) return;
    this.fetching = true;
    const started = Date.now();
    const address = this.remote;
    const receive = (table?: ConfigTable) => {
      this.fetching = false;
      this.fetched = true;
      if (!table) console.log(`RemoteConfig ${address} fetch failed, keeping bundled json`);
      else {
        this.json = table;
        if (vandrel.config.debugMode)
          console.log(`RemoteConfig ${address} fetch success - ${Date.now() - started}ms`);
      }
      const waiting = this.waiting;
      this.waiting = [];
      for (const callBack of waiting) callBack();
    };
    connector._loadConfig(address, (table) => receive(table as ConfigTable | undefined), {
      attempts: ATTEMPTS,
    });
  }
}
