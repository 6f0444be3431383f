import { Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { MISSION_TYPES } from '../../core/missionTypes';
import type { KingsCupMission } from '../../features/kingscup';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { TextNode } from '../../ui/text/texts';
import type { CustomIcons } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';

const STAR_SCALE = { upright: 0.5, otherwise: 0.8 };

/** For games that show the running kings cup on an extra bar. This one has no such bar. */
export class KingsCupExtraBarIconViewPropertySource extends ScriptComponent {
  declare mission: KingsCupMission;

  override onCreate(): void {
    this.mission = vandrel.missionManager.findRunningMission(MISSION_TYPES.TYPE_KINGSCUP)!;
  }

  getStatusText(): string {
    const { sidebarTitle, text } = this.mission.logic.calcStatusInfo();
    return sidebarTitle ?? text;
  }

  getStatusIcons(): CustomIcons | undefined {
    return this.mission.logic.calcStatusInfo().icons;
  }
}

export class KingsCupExtraBarIconViewController extends KingsCupExtraBarIconViewPropertySource {
  override onAttach(): void {
    for (const event of ['updateResult', 'updateStatus'] as const) {
      this.mission.logic.on(event, (amount?: number) => this.updateStatus(amount), this.node);
    }
  }

  updateStatus(amount?: number): void {
    const text = ComponentUtils.findChildByName(this.node, 'text') as TextNode;
    text.setString(this.getStatusText());
    if (!amount) return;
    const icon = new Sprite(bundles.menubar!.frames.meta_star_png);
    icon.setScale(vandrel.resolution.isVertical() ? STAR_SCALE.upright : STAR_SCALE.otherwise);
    vandrel.aims.showDelta(amount, text, { x: text.width / 2, y: text.height, icon });
  }

  onPressed(): void {
    new vandrel.MissionIcon(this.mission).onPressed();
  }
}
