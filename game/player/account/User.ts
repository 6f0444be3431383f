import { once, throttle } from '../../core/callbacks';
import { whenAllInitialized } from '../../core/initialized';
import { parseInterval } from '../../core/intervals';
import { shape, type ValueOf } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RestClient } from '../../network/RestClient';
import { vandrel } from '../../vandrel';
import type { RewardRecord } from '../rewards/RewardRecord';
import { prepareRewardByRich, setRandomBoostersReward } from '../rewards/scaling';
import { cancelWelcomePush, sendLetsPlayPush, sendWelcomePush } from '../stats/reminders';
import { TYPES } from '../store/storageKeys';
import { storeTable } from '../sync/SyncAdapters';
import { ExpHelper } from './ExpHelper';
import { Wallet } from './Wallet';

const RETURN_AFTER = parseInterval('2 weeks');
const SESSION_5_MINUTES = parseInterval('5 minutes');

/** The device's copy; members without a value are left out. */
const USER_RECORD = shape.record({
  id: shape.text(),
  gold: shape.countOrDigits(0),
  soft: shape.countOrDigits(0),
  registered: shape.amount(),
  visited: shape.amount(),
  channel: shape.text(),
  /** Old releases wrote fractions and texts, which its counter reads. */
  exp: shape.where((exp): exp is number | string => Number(exp) >= 0 && Number.isFinite(Number(exp))),
  idfa: shape.text(),
  cheater: shape.flag(),
  progressCompare: shape.amount(),
  loggedIn: shape.amount(),
  guest: shape.flag(),
  version: shape.text(),
  episode: shape.count(),
  level: shape.count(),
  progress: shape.count(),
  uniqueStartEvent: shape.text(),
});

export type UserRecord = Partial<ValueOf<typeof USER_RECORD>>;

export interface LevelPosition {
  episode: number;
  level: number;
  progress: number;
}

/**
 * The player's account. The levels' room adds the way through the levels, and makes the one instance.
 *
 * The constructor loads the record, through `loadData` of the subclass too: fields that are declared there must not
 * have initial values, which would run after it.
 */
export class User extends Wallet {
  static readonly MAX_CHANNEL_LENGTH = 100;

  currentPhysicalLevel: LevelPosition = { episode: 0, level: 0, progress: 0 };
  registered = Date.now();
  /** Equal to `registered` until the first day of play begins: by that, the connector knows a new player. */
  visited = this.registered;
  /** The visit before this run. */
  lastVisited?: number;
  /** How the player came to the game. */
  channel?: string;
  /** The advertising id that the server knows. */
  idfa?: string;
  cheater?: true;
  loggedIn?: number;
  guest?: true;

  /** The first session is the run that makes the record. */
  constructor(public firstSession: boolean) {
    super();
    this.loadData(firstSession ? {} : vandrel.dataLoader.salvage(TYPES.ID, USER_RECORD));
    this.save();
    this.updateIDFA();
    whenAllInitialized(() => this.sendWelcomePush());
    connector.metrics.on('startDay', () => this.onStartDay());
    connector.metrics.on('updateVisited', (time: number) => this.onUpdateVisited(time));
  }

  // What is stored

  loadData(record: UserRecord): void {
    if (record.id) connector.platform.setUserID(record.id);
    this.gold = record.gold ?? 0;
    this.soft = record.soft ?? 0;
    this.progressCompare = record.progressCompare || 0;
    this.registered = record.registered ?? this.registered;
    this.visited = record.visited ?? this.visited;
    this.lastVisited = record.visited;
    this.loggedIn = record.loggedIn;
    this.guest = record.guest || undefined;
    this.channel = renewChannel(record.channel);
    this.idfa = record.idfa;
    this.cheater = record.cheater ? true : undefined;
    ExpHelper.GetMainInstance().load(record.exp);
    this.trigger('updateLeague', true);
  }

  getSaveInfo(): UserRecord {
    const { gold, soft, registered, visited, channel, idfa, cheater, progressCompare, loggedIn, guest } =
      this;
    return {
      id: connector.platform.getUserID(),
      gold,
      soft,
      registered,
      visited,
      channel,
      exp: ExpHelper.GetMainInstance().getExp(),
      idfa,
      cheater,
      progressCompare,
      loggedIn,
      guest,
      version: vandrel.config.version,
    };
  }

  save(mode?: boolean): void {
    if (mode === false) this.trigger('updateLeague', true);
    storeTable('users', TYPES.ID, this.getSaveInfo(), mode === false);
  }

  afterSync(): void {
    this.trigger('updateLeague', true);
  }

  initializeNewPlayer(): void {
    this.initializeNewPlayerGold();
    this.initializeNewPlayerSoft();
    ExpHelper.GetMainInstance().load(0);
    this.save();
    this.trigger('updateLeague');
  }

  initializeNewPlayerGold(): void {
    this.gold = 0;
  }

  initializeNewPlayerSoft(): void {
    this.soft = 0;
  }

  incProgressCompare(amount?: number, noSave?: boolean): void {
    this.progressCompare += amount || 1;
    if (!noSave) this.save();
  }

  // Who the player is

  isFirstSession(): boolean {
    return this.firstSession;
  }

  isBeginner(): boolean {
    return this.currentPhysicalLevel.episode <= 1;
  }

  isNovice(): boolean {
    const { episode } = this.currentPhysicalLevel;
    return episode > 1 && episode <= 3;
  }

  isReturnedPlayer(): boolean {
    return Boolean(this.lastVisited && this.lastVisited < Date.now() - RETURN_AFTER);
  }

  getDaysSinceRegistration(time?: number): number {
    return connector.metrics.getDaysSinceRegistration(time);
  }

  /** The levels' room judges the rules by which features open. */
  checkAvailable(_rule?: object): boolean {
    return true;
  }

  setCheater(value?: boolean): void {
    const cheater = value ? true : undefined;
    if (cheater === this.cheater) return;
    this.cheater = cheater;
    this.save();
    this.trigger('updateCheater');
  }

  /** Stored with whatever is saved next. */
  setLoggedIn(time: number): void {
    this.loggedIn = time;
  }

  setGuest(isGuest: boolean): void {
    this.guest = isGuest || undefined;
    this.save();
  }

  // Where the player came from

  setChannel(channel: string): void {
    const short = channel.slice(0, User.MAX_CHANNEL_LENGTH);
    if (short !== this.channel) {
      this.channel = short;
      this.save();
    }
    connector.metrics.setChannel(short);
  }

  /** The launch itself may name the channel; otherwise the promotion behind it does. */
  calcChannel(done: () => void): void {
    const finish = once(done);
    const enter = (channel: unknown, details: unknown) => {
      this.setChannel(String(channel));
      vandrel.metrics.logEvent(vandrelEvents.STATS.ENTRY_PAYLOAD, { details });
      finish();
    };
    connector.platform.parsePayload((payload) => {
      if (payload?.channel) {
        enter(payload.channel, payload);
        return;
      }
      connector.platform.calcPromo((promo) => {
        if (promo) enter(promo, { promo });
        else finish();
      });
    });
  }

  /** The id counts as known only when the server has taken it: otherwise the next start tries again. */
  updateIDFA(): void {
    const { deviceID: idfa } = connector.info;
    if (!idfa || idfa === this.idfa) return;
    const id = connector.platform.getUserID();
    RestClient.post(`/users/idfa/${encodeURIComponent(id ?? '')}`, { idfa }, () => {
      if (connector.platform.getUserID() !== id) return;
      console.log('user set idfa');
      this.idfa = idfa;
      vandrel.dataLoader.save(TYPES.ID, this.getSaveInfo());
    });
  }

  // Days and visits

  updateMetrics(): void {
    const { visited, registered, channel } = this;
    connector._metrics.setVisited(visited);
    connector._metrics.setRegistered(registered);
    connector.metrics.setChannel(channel ?? '');
  }

  onUpdateVisited(time: number): void {
    this.visited = time;
    this.save(false);
  }

  onStartDay(): void {
    this.visited = Date.now();
    this.save();
    const { STATS } = vandrelEvents;
    const { metrics, settings, paymentsHistory } = vandrel;
    const { avatar, nickname } = settings;
    if (connector.social.isLoggedIn()) metrics.logEvent(STATS.LOGGEDIN_DAU);
    if (paymentsHistory.isPayer()) metrics.logEvent(STATS.PAYER_DAU);
    if (avatar && avatar !== settings.getDefaultAvatar()) metrics.logEvent(STATS.CHANGED_AVATAR_DAU);
    if (nickname && nickname !== settings.getDefaultNickname()) metrics.logEvent(STATS.CHANGED_NICKNAME_DAU);
    if (!this.getDaysSinceRegistration()) this.reportNewUser();
  }

  reportNewUser(): void {
    const { metrics, abExperiments, timeouts, info } = vandrel;
    metrics.logEvent(vandrelEvents.STATS.NEW_USERS_DAU);
    abExperiments.allLogEvent('registered', { withFutureGroups: true });
    timeouts.setTimeout(() => {
      connector.conversions.trackEvent(vandrelEvents.CONVERSIONS.SESSION_5_MINUTES);
    }, SESSION_5_MINUTES);
    if (this.channel) info.reportIP();
  }

  sendWelcomePush(): void {
    if (this.firstSession) sendWelcomePush();
    else cancelWelcomePush();
  }

  readonly sendLetsPlayPush = throttle(1000, sendLetsPlayPush);

  // Gifts

  prepareRewardByRich(reward: RewardRecord, minHard?: number): RewardRecord {
    return prepareRewardByRich(reward, this.gold, minHard);
  }

  setRandomBoostersReward(reward: RewardRecord): RewardRecord {
    return setRandomBoostersReward(reward);
  }
}

/** One store's ads once had a channel for each campaign. */
function renewChannel(channel?: string): string | undefined {
  const short = channel?.slice(0, User.MAX_CHANNEL_LENGTH);
  return short?.startsWith('storeSearchAd_') ? 'bing' : short;
}
