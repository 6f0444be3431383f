import { director } from '#engine';
import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { PseudoRandom } from '../../core/PseudoRandom';
import { shape } from '../../core/shapes';
import { listAvatarFrames } from '../../ui/avatarFrames';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { registerSyncTable, storeTable } from '../sync/SyncAdapters';
import { readServerCopy } from '../sync/serverCopy';

declare module '../sync/SyncAdapters' {
  interface SyncTables {
    settings: Partial<SettingsRecord>;
  }
}

/** No field is optional: so the compiler asks for a new one wherever settings are stored and read. */
export interface SettingsRecord {
  sound: boolean;
  music: boolean;
  vibrate: boolean;
  language: string;
  /** "#avatars/" and a frame's name, or a picture's address. */
  avatar: string | undefined;
  nickname: string | undefined;
  /** Tests on devices choose the size of the pictures with it. */
  manualResolution: string | undefined;
}

const SETTINGS_RECORD = shape.record({
  sound: shape.flag(),
  music: shape.flag(),
  vibrate: shape.flag(),
  language: shape.text(),
  avatar: shape.text(),
  nickname: shape.text(),
  manualResolution: shape.text(),
} satisfies Record<keyof SettingsRecord, unknown>);

const FALLBACK_LANGUAGE = 'en';
/** Before pictures were part of the game, an avatar was an address that ended in the picture's number. */
const OLD_AVATAR_PATH = '/info/user/avatar/';
/** A new name or picture shall win over the server's older copy. */
const PROFILE_PROGRESS = 10;

interface SettingsEvents {
  updateLanguage: [];
  changedAvatar: [];
  changedNickname: [];
}

/**
 * Sound, music, vibration and language belong to the device; avatar and nickname follow the player. Raises
 * "updateLanguage", "changedAvatar" and "changedNickname".
 */
export class Settings extends EventEmitter<SettingsEvents> implements SettingsRecord {
  sound = true;
  music = true;
  vibrate = true;
  language = FALLBACK_LANGUAGE;
  avatar: string | undefined;
  nickname: string | undefined;
  manualResolution: string | undefined;
  /** The settings window refreshes its switches through these. */
  onChangeSoundListener: () => void = EMPTY_FUNCTION;
  onChangeMusicListener: () => void = EMPTY_FUNCTION;
  onChangeVibrationListener: () => void = EMPTY_FUNCTION;

  constructor() {
    super();
    this.load();
    vandrel.eventBus.on('userChanged', () => this.forgetPerson());
    if (!connector.platform.hasAudioControls) return;
    this.sound = true;
    this.music = true;
  }

  static getDefaultLanguage(): string {
    const { languages } = vandrel.config;
    if (languages.length === 1) return languages[0]!;
    return languages.includes(connector.info.language) ? connector.info.language : FALLBACK_LANGUAGE;
  }

  load(): void {
    this.loadData(vandrel.dataLoader.read(TYPES.SETTINGS, SETTINGS_RECORD));
  }

  loadData(record: Partial<SettingsRecord> = {}): void {
    const { sound = true, music = true, vibrate = true, language = '', manualResolution } = record;
    const isKnown = vandrel.config.languages.includes(language);
    const settings: SettingsRecord = {
      sound,
      music,
      vibrate,
      language: isKnown ? language : Settings.getDefaultLanguage(),
      avatar: renewAvatar(record.avatar) || undefined,
      nickname: record.nickname || undefined,
      manualResolution,
    };
    Object.assign(this, settings);
    if (this.manualResolution) vandrel.resolution.resolutionName = this.manualResolution;
    connector.info.changeLanguage(this.language);
    this.updateTesterCountry();
  }

  getSaveInfo(): Omit<SettingsRecord, 'manualResolution'> {
    const { sound, music, vibrate, language, avatar, nickname } = this;
    return { sound, music, vibrate, language, avatar, nickname };
  }

  save(isFromServer?: boolean): void {
    const { manualResolution } = this;
    storeTable('settings', TYPES.SETTINGS, { ...this.getSaveInfo(), manualResolution }, isFromServer);
  }

  updateInfo(record: unknown): void {
    const { avatar, nickname } = readServerCopy(SETTINGS_RECORD, record, this.getSaveInfo());
    this.avatar = avatar;
    this.nickname = nickname;
    this.save(true);
  }

  toggleSound(): void {
    this.sound = !this.sound;
    this.save();
    this.onChangeSoundListener();
    logToggle('sound', this.sound);
  }

  toggleMusic(): void {
    this.music = !this.music;
    vandrel.audio.onChangeMusic();
    this.save();
    this.onChangeMusicListener();
    logToggle('music', this.music);
  }

  toggleVibration(): void {
    this.vibrate = !this.vibrate;
    this.save();
    this.onChangeVibrationListener();
    if (this.vibrate) vandrel.effects.fire('ui.settings.vibrate.on');
    logToggle('vibration', this.vibrate);
  }

  setLanguage(language: string): void {
    this.language = language;
    this.save();
    connector.info.changeLanguage(language);
    this.trigger('updateLanguage');
    this.updateTesterCountry();
  }

  /** What the new language changes beyond texts: languages differ in their number of levels. */
  updateDependents(): void {
    if (vandrel.config.type === 'board') vandrel.user.resetEpisodesAmount();
    vandrel.playButton?.update();
  }

  setAvatar(avatar?: string): void {
    if (avatar === this.avatar) return;
    this.avatar = avatar;
    this.onChangeProfile('changedAvatar');
  }

  setNickname(nickname?: string): void {
    if (nickname === this.nickname) return;
    this.nickname = nickname;
    this.onChangeProfile('changedNickname');
  }

  getAvatar(): string | undefined {
    return (canChooseProfile() && this.avatar) || this.getDefaultAvatar();
  }

  getDefaultAvatar(): string | undefined {
    return canChooseProfile() ? toAvatar(listAvatarFrames()[0]) : connector.player.avatar;
  }

  getNickname(): string {
    return (canChooseProfile() && this.nickname) || this.getDefaultNickname();
  }

  getDefaultNickname(): string {
    return connector.player.name || nameAfterId();
  }

  generateName(): string {
    const names: string[] = [];
    for (let key = 'Nickname_0'; Messages.has(key); key = `Nickname_${names.length}`) {
      names.push(Messages.get(key));
    }
    return PseudoRandom.GET().choose(names) || nameAfterId();
  }

  /** Testers see what players of the language's market see. */
  updateTesterCountry(): void {
    if (!connector.platform.isTester()) return;
    connector._countryManager.forceCountry(this.language === 'ru' ? 'RU' : 'OTHER');
  }

  setManualResolution(name?: string): void {
    this.manualResolution = name;
    this.save(true);
    vandrel.dataLoader.processSaveQueue();
    connector.platform.locationReload();
  }

  /** Another account has signed in, which may have no copy that brings its own. */
  private forgetPerson(): void {
    this.avatar = undefined;
    this.nickname = undefined;
    this.save(true);
    this.trigger('changedAvatar');
    this.trigger('changedNickname');
  }

  private onChangeProfile(event: 'changedAvatar' | 'changedNickname'): void {
    this.save();
    this.trigger(event);
    vandrel.user.incProgressCompare(PROFILE_PROGRESS);
  }
}

function logToggle(name: string, isOn: boolean): void {
  console.log(`Settings toggle ${name}`, isOn, director.isPaused());
}

/** Some platforms bring the player's own name and picture. */
function canChooseProfile(): boolean {
  return vandrel.ProfileWindow.IsSelectionAvailable();
}

function nameAfterId(): string {
  return `${Messages.get('Player')}_${(connector.platform.getUserID() ?? '').slice(-3)}`;
}

function toAvatar(frame?: string): string | undefined {
  return frame && `#avatars/${frame}.png`;
}

function renewAvatar(avatar?: string): string | undefined {
  const oldAddress = vandrel.config.deployment + OLD_AVATAR_PATH;
  if (!avatar?.startsWith(oldAddress)) return avatar;
  return toAvatar(listAvatarFrames()[Number.parseInt(avatar.slice(oldAddress.length), 10)]);
}

registerSyncTable('settings', {
  blank: {},
  getInfo: () => vandrel.settings.getSaveInfo(),
  updateInfo: (record) => vandrel.settings.updateInfo(record),
});
