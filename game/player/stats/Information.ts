import { accumulate } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { shape } from '../../core/shapes';
import { maskSecrets } from '../../network/maskSecrets';
import { RestClient } from '../../network/RestClient';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { findWebGL, parseBrowser } from './DeviceFingerprint';

type Facts = Record<string, unknown>;

const FACTS = shape.table(shape.unknown());
const REPORT_DELAY_MS = 5000;
/** Facts about the person, not about the phone. */
const PERSONAL = ['email', 'name', 'avatar'];

/** Facts about the player's client that the game's server wants to know: each is sent when it has changed. */
export class Information {
  data: Facts;
  /** Changes that the server has not confirmed. They outlive the run, or a start without a network would lose them. */
  diff: Facts;
  private readonly requestReport = accumulate(REPORT_DELAY_MS, () => this.report());

  constructor() {
    this.data = vandrel.dataLoader.read(TYPES.INFORMATION, FACTS);
    this.diff = vandrel.dataLoader.read(unsentKey(), FACTS);
    if (Object.keys(this.diff).length) this.requestReport();
    vandrel.eventBus.on('userChanged', () => this.forgetPerson());
  }

  getValue<T = unknown>(name: string): T | undefined {
    return this.data[name] as T | undefined;
  }

  setKeyValue(name: string, value: unknown, force?: boolean): void {
    let isChanged: boolean;
    try {
      isChanged = JSON.stringify(value) !== JSON.stringify(this.data[name]);
    } catch (error) {
      const message = `error stringify - ${name}`;
      console.log(message, value);
      if (vandrel.config.debugMode) throw error;
      throwAsync(message);
      return;
    }
    if (!isChanged && !force) return;
    this.data[name] = value;
    this.diff[name] = value;
    this.update();
  }

  update(): void {
    vandrel.dataLoader.save(TYPES.INFORMATION, this.data);
    this.saveUnsent();
    this.requestReport();
  }

  /** The new user id has to receive every fact. */
  onChangeUserId(): void {
    this.diff = { ...this.data };
    this.update();
  }

  private forgetPerson(): void {
    for (const name of PERSONAL) delete this.data[name];
    this.onChangeUserId();
  }

  reportUserAgent(): void {
    this.setKeyValue('useragent', this.getUserAgent());
  }

  reportMaxTextureSize(): void {
    const gl = findWebGL();
    if (gl) this.setKeyValue('maxTextureSize', gl.getParameter(gl.MAX_TEXTURE_SIZE));
  }

  reportSysLanguage(): void {
    this.setKeyValue('syslanguage', connector.info.language);
  }

  /** The server fills in the address that it sees. */
  reportIP(): void {
    this.setKeyValue('ip', 'blank', true);
  }

  getUserAgent(): { browser: string; version: string } {
    const { isNative, deviceName, deviceVersion } = connector.info;
    return isNative ? { browser: deviceName, version: deviceVersion } : parseBrowser(navigator.userAgent);
  }

  private report(): void {
    // Another player's id starts a record of its own, which this answer must not empty.
    const { diff } = this;
    const sent = { ...diff };
    console.log(`Sending information: ${maskSecrets(JSON.stringify(sent))}`);
    const path = `/info/${encodeURIComponent(connector.platform.getUserID() ?? '')}`;
    RestClient.post(path, sent, () => {
      for (const name of Object.keys(sent)) {
        // What has changed again meanwhile is still to be sent.
        if (diff[name] === sent[name]) delete diff[name];
      }
      this.saveUnsent();
    });
  }

  private saveUnsent(): void {
    if (Object.keys(this.diff).length) vandrel.dataLoader.save(unsentKey(), this.diff);
    else vandrel.dataLoader.remove(unsentKey());
  }
}

function unsentKey(): string {
  return `${TYPES.INFORMATION}_unsent`;
}
