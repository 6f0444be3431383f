import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { PRIORITY_REDUNDANT, SideBarIcon } from './SideBarIcon';

declare module '../../core/config' {
  interface Availables {
    INVITE_FRIENDS_ICON: Availability;
  }
}

const RECORD = shape.record({ shown: shape.flag(false) });

const canShare = () => connector.platform.listShareChannels().length > 0;

/** Invites friends. It is marked until its first press. */
export class InviteIcon extends SideBarIcon {
  constructor() {
    super({ animation: bundles.sidebar?.jsons.invite_icon_json, priority: PRIORITY_REDUNDANT });
  }

  override resetState(): void {
    const { user, config, dataLoader } = vandrel;
    this.available = user.checkAvailable(config.availables.INVITE_FRIENDS_ICON) && canShare();
    this.setTitle(Messages.get('InviteIcon.Title'));
    this.setAttention(!dataLoader.read(TYPES.INVITE_ICON, RECORD).shown);
  }

  override onPressed(): void {
    const action = (next: Next) => (canShare() ? this.invite(next) : next());
    vandrel.focusManager.display({ focus: 'InviteIcon', keepControls: true, action });
  }

  private invite(next: Next): void {
    if (this.attention) {
      vandrel.dataLoader.save(TYPES.INVITE_ICON, { shown: true });
      vandrel.sideBar.resetByClassName(InviteIcon);
    }
    vandrel.SocialManager.inviteFriends('default', (isShared) => {
      if (isShared) vandrel.metrics.logEvent(vandrelEvents.INVITE_ICON_SHARE);
      next();
    });
  }
}
