import { ToolbarItem } from '../../../hud/toolbar';
import { windowStep } from '../../../scenes/focus/windowStep';
import { levels, vandrel } from '../../../vandrel';
import { Friends } from '../Friends';
import { REQUEST_TYPE_IDS } from '../requestTypes';
import { SelectFriendWindow } from './SelectFriendWindow';

/** The balloon: sends a gift to friends whom the player chooses. */
export class FriendsListRequestsToolbarItem extends ToolbarItem {
  constructor() {
    super(ToolbarItem.FRIENDS_LIST_REQUESTS);
    this.enable();
  }

  override isVisible(): boolean {
    return levels.friendSorter.listActiveFriends().length > 0;
  }

  override onClick(): void {
    const open = windowStep(() => new SelectFriendWindow(REQUEST_TYPE_IDS.TYPE_SENT_COINS));
    vandrel.focusManager.display({
      focus: 'SelectFriendWindow',
      action: (next) => Friends.loadFriends(() => open(next), next),
    });
  }
}
