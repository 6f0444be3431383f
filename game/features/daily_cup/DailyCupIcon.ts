import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { SideBarIcon } from '../../hud/sidebar';
import type { ForceConfig } from '../../tutorials';
import { vandrel } from '../../vandrel';

export class DailyCupIcon extends SideBarIcon {
  constructor() {
    super({ animation: bundles.sidebar?.jsons.dailycup_icon_json });
    vandrel.dailyCup?.on('update', () => vandrel.sideBar.resetByClassName(DailyCupIcon));
  }

  override resetState(): void {
    const { dailyCup: cup } = vandrel;
    this.available = Boolean(cup?.isAvailable() && cup.isActive());
    if (!cup) return;
    const timeLeft = cup.getTimeLeft();
    this.setAttention(cup.isFinished());
    this.setLeftTime(timeLeft);
    this.setTitle(timeLeft ? undefined : Messages.get('Finished'));
  }

  override getForce(): ForceConfig | undefined {
    return vandrel.dailyCup?.getForce();
  }

  override onPressed(): void {
    vandrel.focusManager.display({
      focus: 'DailyCupSceneFromIcon',
      action: (next) => vandrel.scenes.replaceScene(bundles.main!.jsons.dailycupscene_prefab_json!, next),
    });
  }
}
