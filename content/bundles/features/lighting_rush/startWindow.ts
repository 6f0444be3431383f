import {
  animateFrame,
  ComponentUtils,
  GuideWindow,
  type LightningRush,
  PrefabBuilder,
  type RewardRecord,
  RewardsList,
  ScriptComponent,
  vandrel,
  WindowComponent,
  type WindowNode,
} from '#game';

abstract class StartWindowPart extends ScriptComponent<{ view: unknown; args: unknown }> {
  protected get view(): WindowNode {
    return PrefabBuilder.resolveProperty<WindowNode>(this.options.view, this.context);
  }

  protected get mission(): LightningRush {
    return PrefabBuilder.resolveProperty<[LightningRush]>(this.options.args, this.context)[0];
  }
}

export class LightningRushStartWindowPropertySource extends StartWindowPart {
  getTimeLeft(): number {
    return this.mission.getTimeLeft();
  }

  getWelcomeRewards(): RewardRecord {
    return this.mission.logic.getWelcomeRewards();
  }

  getPrize(): RewardRecord | undefined {
    return this.mission.getPrizeByPlace(0);
  }

  onHelp(): void {
    GuideWindow.createMissionRulesWindow(this.mission);
  }
}

export class LightningRushStartWindowController extends StartWindowPart {
  override onAttach(): void {
    const controls = new RewardsList(this.mission.logic.getWelcomeRewards()).listControls();
    vandrel.focusManager.showControlsWhileFocused(
      controls.filter((name: string) => name !== 'MenuBarLivesItem'),
    );
  }

  override onReady(): void {
    animateFrame(this.view, ComponentUtils.findChildByName(this.node, 'background')!);
  }

  override onShow(): void {
    vandrel.effects.fire('ui.window.open', this.node);
  }

  override onClose(): void {
    vandrel.effects.fire('ui.window.close', this.view);
  }

  onButtonClicked(): void {
    vandrel.missionManager.trigger('lightningRushStart', this.mission);
    this.close();
  }

  onTimerFinish(): void {
    this.close();
  }

  private close(): void {
    WindowComponent.closeIfOpen(this.view);
  }
}
