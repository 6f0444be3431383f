/** What the two windows of the cup have in common. */
import type { Node } from '#engine';
import {
  animateFrame,
  ComponentUtils,
  type KingsCupMission,
  Messages,
  PrefabBuilder,
  ScriptComponent,
  vandrel,
  WindowComponent,
  type WindowNode,
} from '#game';

const { resolveProperty } = PrefabBuilder;

export class CupPart extends ScriptComponent<{ view: unknown; args: unknown }> {
  readonly view = resolveProperty<WindowNode>(this.options.view, this.context);
  readonly mission = resolveProperty<[KingsCupMission]>(this.options.args, this.context)[0];

  find(name: string): Node | undefined {
    return ComponentUtils.findChildByName(this.node, name);
  }

  closeWindow(): void {
    WindowComponent.closeIfOpen(this.view);
  }
}

export class CupPropertySource extends CupPart {
  getTitle(): string {
    return Messages.get('Missions.KingsCup.Title');
  }

  getTimeLeft(): number {
    return this.mission.getTimeLeft();
  }
}

export class CupController extends CupPart {
  override onReady(): void {
    animateFrame(this.view, this.find('background')!);
  }

  override onShow(): void {
    vandrel.effects.fire('ui.window.open', this.view);
  }

  override onClose(): void {
    vandrel.effects.fire('ui.window.close', this.view);
  }

  onTimerFinish(): void {
    this.closeWindow();
  }
}
