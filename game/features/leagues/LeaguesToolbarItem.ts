import { EMPTY_FUNCTION } from '../../core/callbacks';
import { ToolbarItem } from '../../hud/toolbar';
import { vandrel } from '../../vandrel';
import { LeaguesWindow } from './LeaguesWindow';
import { canAskForLeaders } from './leaders';

export class LeaguesToolbarItem extends ToolbarItem {
  constructor() {
    super(ToolbarItem.LEADER_BOARD);
    this.enable();
  }

  override isVisible(): boolean {
    return canAskForLeaders() && this.enabled && vandrel.leagues!.isAvailable();
  }

  override listWindowBundles(): readonly string[] {
    return LeaguesWindow.prototype.listBundles();
  }

  override onClick(): void {
    if (connector.social.hasLeaderBoard()) {
      connector.social.showLeaderBoard(
        { user_result: vandrel.user.getHumanReadableNumber() },
        EMPTY_FUNCTION,
      );
    } else vandrel.focusManager.showWindow({ focus: 'LeaguesWindow' }, () => new LeaguesWindow());
  }
}
