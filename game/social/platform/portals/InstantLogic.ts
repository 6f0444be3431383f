import { parseInterval } from '../../../core/intervals';
import type { Fields } from '../../../core/records';
import { readAs, shape } from '../../../core/shapes';
import { vandrelEvents } from '../../../core/vandrelEvents';
import { TYPES } from '../../../player/store/storageKeys';
import { levels, vandrel } from '../../../vandrel';
import { REQUEST_RECORD } from '../../friends/FriendRequest';
import { listAvailableTypes } from '../../friends/requestTypes';
import { type Answer, type OnOldUser, PlatformLogic } from '../PlatformLogic';
import { watchInstantAds, watchInstantPayments } from './instantErrors';
import { kits, settle } from './kits';

declare module '../../../vandrel' {
  interface Optionals {
    /** Window of the maker's other games: asks to which friends a request goes. */
    SelectFriendWindow?: { MAX_SELECTED: number };
  }
}

const { INSTANT } = vandrelEvents.STATS;
const ENTRY_NOTICE_DELAY_MS = 2000;
const CANVAS_ID_LIFETIME = '90 days';
const CANVAS_RECORD = shape.record({ canvasUserId: shape.text(), event: shape.amount(0) });

export class InstantLogic extends PlatformLogic {
  constructor() {
    super();
    // A request goes into the conversation with one friend.
    if (vandrel.SelectFriendWindow) vandrel.SelectFriendWindow.MAX_SELECTED = 1;
    watchInstantPayments();
    watchInstantAds();
  }

  override onConnected(): void {
    const { FBInstant } = kits;
    console.log('Request entrypoint');
    FBInstant.getEntryPointAsync().then((entry) => {
      this.logEvent(INSTANT.ENTRY_POINT + (entry || 'empty'));
      const show = () => this.showDebugNotification(`Instant entrypoint: ${entry}`);
      vandrel.timeouts.setTimeout(show, ENTRY_NOTICE_DELAY_MS);
    }, console.log);
    this.logEvent(INSTANT.PLATFORM + (FBInstant.getPlatform() || 'empty'));
    const data = FBInstant.getEntryPointData() ?? {};
    if (data.push_code) this.logClickEvent(String(data.push_code));
    takeFriendRequest(data);
  }

  override reportScore(score: number, done: Answer<never>): void {
    settle(() => kits.FBInstant.postSessionScoreAsync(score), done);
  }

  override getCurrentTournamentId(done: Answer<string>): void {
    kits.FBInstant.getTournamentAsync().then(
      (tournament) => {
        const isOver = tournament.getEndTime() * 1000 < Date.now();
        done(connector.CODE_SUCCEED, isOver ? undefined : String(tournament.getID()));
      },
      () => done(connector.CODE_FAILED),
    );
  }

  /** The game's older page on the same network sends its players here, with the id that they had there. */
  override loadOldUserId(callback: OnOldUser): void {
    const { dataLoader } = vandrel;
    const given = kits.FBInstant.getEntryPointData()?.canvasUserId;
    const stored = dataLoader.read(TYPES.CANVAS_USER_ID, CANVAS_RECORD);
    const isFresh = Date.now() - stored.event < parseInterval(CANVAS_ID_LIFETIME);
    let canvasUserId = isFresh ? stored.canvasUserId : undefined;
    if (given) {
      canvasUserId = String(given);
      dataLoader.save(TYPES.CANVAS_USER_ID, { canvasUserId, event: Date.now() });
      this.logEvent(`${vandrelEvents.DEBUG.CANVAS_REDIRECT}success`);
    }
    if (canvasUserId) callback(canvasUserId, { source: 'facebook' });
  }

  override subscribeBot(): void {
    const subscribe = async () => {
      const { player } = kits.FBInstant;
      if (!(await player.canSubscribeBotAsync())) return;
      this.logEvent(INSTANT.BOT_SHOW);
      await player.subscribeBotAsync();
      this.logEvent(INSTANT.BOT);
    };
    this.logEvent(INSTANT.BOT_WANT);
    subscribe().catch((error) => console.log('subscribeBot error', error));
  }
}

/** The link was made by another player's game, of any release. */
function takeFriendRequest({ id, friendId, request_type }: Fields): void {
  const type = Number(request_type ?? Number.NaN);
  const record = readAs(REQUEST_RECORD, { id, from: friendId, type, fake: true, retained: true });
  const isWhole = record.id !== '' && record.from !== '' && listAvailableTypes().includes(record.type);
  const { friendRequests } = levels;
  if (isWhole && friendRequests.isNewRequest(record.id)) friendRequests.addNewRequests('payload', record);
}
