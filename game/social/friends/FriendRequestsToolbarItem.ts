import type { Next } from '../../core/ActionPlayer';
import { registerToolbarItem, ToolbarItem } from '../../hud/toolbar';
import { TYPES } from '../../player/store/storageKeys';
import { windowStep } from '../../scenes/focus/windowStep';
import { levels, vandrel } from '../../vandrel';
import { FriendRequestsWindow } from './FriendRequestsWindow';
import { Friends } from './Friends';

/** The letter: there while requests wait, marked when one has come since the player last looked. */
export class FriendRequestsToolbarItem extends ToolbarItem {
  /** As text, since that is what the store gives back. */
  lastNotProceedId = vandrel.dataLoader.load<string>(TYPES.LAST_VIEWED_FRIEND_REQUEST, { raw: true });

  constructor() {
    super(ToolbarItem.FRIEND_REQUESTS);
    levels.friendRequests.on('load', () => this.onLoad());
    this.enable();
    this.mark();
  }

  private onLoad(): void {
    this.mark();
    vandrel.toolbar.updateItems();
    if (this.isVisible()) return;
    this.unmark();
    vandrel.toolbar.updateItems(true);
  }

  override mark(): void {
    const id = levels.friendRequests.lastNotProcessedId();
    const isNew = id !== false && String(id) !== this.lastNotProceedId;
    if (isNew && vandrel.friends.listFriends().length) super.mark();
  }

  override isVisible(): boolean {
    return levels.friendRequests.existNotProcessed();
  }

  override onClick(): void {
    this.lastNotProceedId = String(levels.friendRequests.lastNotProcessedId());
    vandrel.dataLoader.save(TYPES.LAST_VIEWED_FRIEND_REQUEST, this.lastNotProceedId, { raw: true });
    this.unmark();
    const open = windowStep(() => new FriendRequestsWindow());
    vandrel.focusManager.display({
      focus: 'FriendRequestsWindow',
      control: ['MenuBarGoldItem', 'MenuBarLivesItem'],
      action: (next: Next) => Friends.loadFriends(() => open(next), next),
    });
  }
}

registerToolbarItem('FriendRequestsToolbarItem', () => new FriendRequestsToolbarItem());
