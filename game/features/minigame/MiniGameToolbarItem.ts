import type { FrameHandle } from '#engine';
import { Messages } from '../../bundles/Messages';
import { ToolbarItem } from '../../hud/toolbar';
import { bringNear } from '../../scenes/windows/bringNear';
import { vandrel } from '../../vandrel';
import { MiniGameWindow } from './MiniGameWindow';

/** Opens the daily gift, or tells how long it takes until the next one. */
export class MiniGameToolbarItem extends ToolbarItem {
  private readonly miniGame = vandrel.miniGame!;

  constructor() {
    super(ToolbarItem.MINIGAME_BONUS);
    this.countdown = this.miniGame.countdown;
    this.miniGame.changeLockedListener = () => this.changeLocked();
    this.changeLocked();
  }

  override isVisible(): boolean {
    return this.miniGame.isLevelReached();
  }

  changeLocked(): void {
    if (this.miniGame.locked) {
      this.disable();
      return;
    }
    this.enable();
    this.mark();
  }

  override listWindowBundles(): readonly string[] {
    return this.miniGame.locked ? [] : ['minigame'];
  }

  override bringWindowNear(): void {
    if (!this.miniGame.locked) bringNear(['minigame']);
  }

  override onClick(): void {
    const { miniGame } = this;
    if (miniGame.locked) {
      vandrel.notification.create(Messages.get('MiniGame.ClosedText'), {
        image: this.getIcon() as FrameHandle,
      });
      return;
    }
    this.unmark();
    vandrel.focusManager.showWindow(
      { focus: 'MiniGameWindowFromToolbar' },
      () => new MiniGameWindow(miniGame.getReward()),
    );
  }
}
