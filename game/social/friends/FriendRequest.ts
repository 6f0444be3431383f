import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { shape, type ValueOf } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Reward } from '../../player/rewards/Reward';
import { levels, vandrel } from '../../vandrel';
import { FriendRequestView } from './FriendRequestView';
import {
  type Gift,
  HELP_COINS_AMOUNT,
  REQUEST_TYPES,
  type RequestType,
  STUCK_COINS_AMOUNT,
} from './requestTypes';

export type RequestId = string | number;

/** Strangers write the senders' ids, and the phone stores them. */
const LONGEST_ID = 200;

export const isRequestId = (id: unknown): id is RequestId =>
  typeof id === 'number' || (typeof id === 'string' && id.length <= LONGEST_ID);

/** As stored, and as the server lists it. */
export const REQUEST_RECORD = shape.record({
  id: shape.where(isRequestId, ''),
  /** The sender's user id. */
  from: shape.where(isRequestId, ''),
  type: shape.count(-1),
  /** Made up on this device. */
  fake: shape.flag(),
  /** Its id is remembered for ever, so that it is never taken again. */
  retained: shape.flag(),
});

export type RequestRecord = ValueOf<typeof REQUEST_RECORD>;

/** A friend's gift, or their wish for one, that waits for the player's answer. */
export class FriendRequest {
  static readonly REQUEST_TYPES = REQUEST_TYPES;
  static readonly HELP_COINS_AMOUNT = HELP_COINS_AMOUNT;
  static readonly STUCK_COINS_AMOUNT = STUCK_COINS_AMOUNT;

  readonly from: string;
  readonly type: number;
  /** Lent by its row while that is shown. */
  onRemoveListener: () => void = EMPTY_FUNCTION;
  /** Lent by its row while that is shown: it must call `onLanded`, also when the flight is cut short. */
  animateCollect?: (rewardType: string, onLanded: () => void) => void;
  /** A second tap meanwhile must not pay or send twice. */
  private isAnswering = false;
  private isSettled = false;

  static createFriendRequest(record: RequestRecord): FriendRequest {
    return new FriendRequest(record);
  }

  constructor(private readonly record: RequestRecord) {
    this.from = String(record.from);
    this.type = record.type;
  }

  get descriptor(): RequestType | undefined {
    return REQUEST_TYPES[this.type];
  }

  getId(): RequestId {
    return this.record.id;
  }

  getData(): RequestRecord {
    return this.record;
  }

  canView(): boolean {
    return this.descriptor !== undefined;
  }

  getView(): typeof FriendRequestView | undefined {
    return this.canView() ? FriendRequestView : undefined;
  }

  isFake(): boolean {
    return this.record.fake === true;
  }

  isRetained(): boolean {
    return this.record.retained === true;
  }

  onServer(): boolean {
    return !this.isFake();
  }

  /** The player's "Send" or "Accept". What becomes of the social network's dialog does not matter to it. */
  process(): void {
    const { descriptor } = this;
    if (!descriptor || this.isAnswering || this.isSettled) return;
    this.isAnswering = true;
    const answer = () => {
      if (this.isSettled) return;
      if (descriptor.replyType === undefined) this.accept(descriptor.gift);
      else this.reply(descriptor.replyType);
    };
    if (descriptor.socialRequest)
      vandrel.requests.send(this.from, descriptor.socialRequest, undefined, answer);
    else answer();
  }

  remove(): void {
    if (this.isSettled) return;
    this.isSettled = true;
    levels.friendRequests.processById(this.getId());
    this.onRemoveListener();
  }

  /** Whoever it was for has left, or has answered it on another phone. */
  drop(): void {
    this.isSettled = true;
    this.onRemoveListener();
  }

  cancel(): void {
    this.remove();
  }

  /**
   * Another phone of the player may have accepted it. Without a connection it is paid: of two copies of the progress
   * one replaces the other, so its coins come once all the same.
   */
  private accept(gift: Gift): void {
    const { friendRequests } = levels;
    friendRequests.askServerFor(this.getId(), (isListed) => {
      if (this.isSettled) return;
      if (friendRequests.isSettled(this.getId())) this.remove();
      else if (isListed !== false) this.take(gift);
      else {
        // Taken on the other phone, or missing in one answer only. Removed, it would be deleted there without being paid.
        this.isAnswering = false;
        friendRequests.serverReload(true);
      }
    });
  }

  /** The gift is stored in the step that settles the request; only its counter waits for the flight. */
  private take(gift: Gift): void {
    const showAmount = pay(gift);
    const { animateCollect } = this;
    this.remove();
    if (animateCollect) animateCollect(gift.kind, showAmount);
    else showAmount();
  }

  /** The request stays until the server has taken the reply. */
  private reply(type: number): void {
    levels.friendRequests.sendServerRequest(this.from, type, undefined, (isSent) => {
      this.isAnswering = false;
      if (isSent) this.remove();
      else vandrel.notification.create(Messages.get('FriendRequest.NotSent'));
    });
  }
}

/** Gives what shows the new amount. */
function pay({ kind, amount }: Gift): () => void {
  if (kind === 'hard') {
    const reward = new Reward(kind, amount, { event: vandrelEvents.EARN.FRIEND_REQUEST });
    reward.receiveReward();
    return () => reward.updateViewAmount();
  }
  if (kind === 'stars') vandrel.starChest?.addStars(amount);
  else if (kind === 'lives') vandrel.lives?.give(amount, 'help');
  else vandrel.units?.give(amount, 'gift');
  return EMPTY_FUNCTION;
}
