import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { once } from '../../core/callbacks';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { PRIORITY_REDUNDANT, SideBarIcon } from './SideBarIcon';

declare module '../../vandrel' {
  interface Optionals {
    /** Has a way of its own to invite friends, in the maker's other games. */
    inviteFriends?: { isAvailable(): boolean };
  }
}

declare module '../../core/config' {
  interface Availables {
    INVITE_FRIENDS_ICON: Availability;
  }
}

const RECORD = shape.record({ shown: shape.flag(false) });

/** Some phones never tell what became of the share sheet. While it covers the game, this time stands still. */
const LONGEST_ANSWER_MS = 5000;

const canShare = () => connector.platform.listShareChannels().length > 0;

/** Invites friends. It is marked until its first press. */
export class InviteIcon extends SideBarIcon {
  constructor() {
    super({ animation: bundles.sidebar?.jsons.invite_icon_json, priority: PRIORITY_REDUNDANT });
  }

  override resetState(): void {
    const { user, config, dataLoader, meta, inviteFriends } = vandrel;
    this.available =
      user.checkAvailable(config.availables.INVITE_FRIENDS_ICON) &&
      canShare() &&
      !meta.isMergeMap() &&
      !inviteFriends?.isAvailable();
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
    const free = once(next);
    vandrel.timeouts.setTimeout(free, LONGEST_ANSWER_MS);
    vandrel.SocialManager.inviteFriends('default', (isShared) => {
      if (isShared) vandrel.metrics.logEvent(vandrelEvents.INVITE_ICON_SHARE);
      free();
    });
  }
}
