import { Messages } from '../../bundles/Messages';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { shape } from '../../core/shapes';
import { RestClient } from '../../network/RestClient';
import { isSavedOnServer, isSettled, listSettled, noteSettled } from '../../player/store/settledGifts';
import { TYPES } from '../../player/store/storageKeys';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';
import type { Chat } from './Chat';
import { type ChatMessage, type MessageId, readMessages } from './ChatMessage';
import { findReward } from './gifts';
import { handOut, leaveChat, movePlayer } from './handOut';

const STORED = shape.record({ processed: shape.table(shape.flag()) });
/** Of the synced values: ids of the last gifts that were taken, on any phone. */
const TAKEN = 'takenGifts';

/** What support has attached to its replies: given once, whichever phone takes it and whenever the app dies. */
export class ChatGifts {
  /** Taken here, and not shown as taken by the server yet. */
  processed!: Record<MessageId, unknown>;
  private isImporting = false;
  /** Taken in this run. The server is to hear of them as soon as it may. */
  private readonly toReport = new Set<MessageId>();

  constructor(private readonly chat: Chat) {
    this.load();
    vandrel.eventBus.on('progressReplaced', () => this.giveBack());
    connector.synchronizer.on('send:success', () => this.reportTaken());
    connector.synchronizer.on('changeStatus', (status) => {
      // The copy to come may hold the gift, taken on another phone. If it does not, support still offers it.
      if (status === connector.SYNC_STATUS.PULL) vandrel.chatPresents = undefined;
    });
  }

  load(): void {
    this.processed = vandrel.dataLoader.read(TYPES.CHAT, STORED).processed;
  }

  store(): void {
    vandrel.dataLoader.save(TYPES.CHAT, { processed: this.processed });
  }

  /** What the progress does not hold that goes on here is still on offer. */
  private giveBack(): void {
    vandrel.chatPresents = undefined;
    const held = listSettled(TAKEN).filter((id) => this.processed[id]);
    const isOffered = held.length < Object.keys(this.processed).length;
    this.processed = Object.fromEntries(held.map((id) => [id, true]));
    this.toReport.clear();
    this.store();
    if (isOffered) this.chat.load();
  }

  /** They were offered to the former account. */
  reset(): void {
    this.isImporting = false;
    this.toReport.clear();
    vandrel.chatPresents = undefined;
  }

  /** Another phone of the player may have taken it since the list came. Without an answer it stays on offer. */
  accept(message: ChatMessage, accepted: boolean): void {
    const { id } = message;
    const { chat } = this;
    if (!this.canTake(message)) {
      chat.load();
      return;
    }
    if (!accepted) {
      this.markTaken(id);
      return;
    }
    const { loading } = vandrel;
    const onAnswer = (records: unknown) => {
      loading.hide();
      const offered = readMessages(records).find((other) => other.id === id && other.isGiftOffered());
      // After a second tap, or when another account has signed in meanwhile, there is nothing left to take.
      if (offered && this.canTake(message)) this.take(offered);
    };
    loading.show();
    chat.load(onAnswer, () => {
      loading.hide();
      chat.printConnectionError();
    });
  }

  giveRewards(): void {
    const { chatPresents } = vandrel;
    vandrel.chatPresents = undefined;
    if (chatPresents) handOut(chatPresents);
  }

  /** Tells the server again what it has missed, and forgets what it knows. */
  settle(received: readonly ChatMessage[]): void {
    for (const message of received) {
      const { id } = message;
      if (!message.hasGift()) continue;
      if (message.isGiftTaken()) {
        if (!this.processed[id]) continue;
        delete this.processed[id];
        this.store();
      } else if (this.isTaken(id)) {
        if (isSavedOnServer()) this.report(id);
        // Whatever the server knows, the player has answered.
        message.tag = 'takengift';
      }
    }
  }

  private canTake(message: ChatMessage): boolean {
    const { id } = message;
    const isListed = this.chat.messages.some((other) => other.id === id);
    return isListed && !this.isTaken(id) && !vandrel.chatPresents && message.isGiftOffered();
  }

  /** Also on another phone, whose coins have come with the progress: the server may not have heard of it yet. */
  private isTaken(id: MessageId): boolean {
    return Boolean(this.processed[id]) || isSettled(TAKEN, id);
  }

  private take(message: ChatMessage): void {
    const { chat } = this;
    const markTaken = () => this.markTaken(message.id);
    const gift = message.parseGift();
    const presents = findReward(gift);
    if (!gift.metha) vandrel.effects.fire('ui.shop.buy');
    if (gift.restoreProgressId) this.importProgress(gift.restoreProgressId, gift.grant, markTaken);
    else if (presents) {
      vandrel.chatPresents = { reward: presents.reward, callback: markTaken };
      // The player may have left while the server was asked.
      if (!vandrel.environment.isChatScene()) vandrel.focusManager.whenFreeFocus(() => this.giveRewards());
      else if (!chat.closing) {
        chat.closing = true;
        leaveChat(presents.location);
      }
    } else {
      if (gift.progress) movePlayer(gift.progress);
      markTaken();
    }
  }

  /** What was not loaded, or not taken, stays on offer. */
  private importProgress(otherId: string, grant: string | undefined, markTaken: () => void): void {
    if (this.isImporting) return;
    this.isImporting = true;
    vandrel.importProgress(otherId, {
      grant,
      callback: (result) => {
        this.isImporting = false;
        if (result === 'load_failed') vandrel.notification.create(Messages.get('AdminRestoreProgress.Error'));
        else if (result !== connector.CODE_CANCELLED) markTaken();
      },
    });
  }

  /** The server hears of it only when the gift and its mark are saved. */
  private markTaken(id: MessageId): void {
    this.processed[id] = true;
    this.store();
    noteSettled(TAKEN, id);
    vandrel.dataLoader.processSaveQueue();
    this.toReport.add(id);
    this.reportTaken();
    this.chat.load();
  }

  private reportTaken(): void {
    if (!isSavedOnServer()) return;
    for (const id of this.toReport) this.report(id);
    this.toReport.clear();
  }

  private report(id: MessageId): void {
    RestClient.post(`${this.chat.baseApiUrl}/acceptGift`, { id });
  }
}

registerPlacement('showChatPresents', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 1,
  filter: () =>
    vandrel.chatPresents && vandrel.environment.hasScene([Environment.SCENE_MAIN, Environment.SCENE_GAME]),
  action: () => vandrel.chat.giveRewards(),
});
