/*
 * Connects the start window to its mission. The property source answers the prefab's questions by
 * asking the mission, while the controller handles focus, the opening animation and both ways of
 * closing. They share no state of their own: each resolves the mission from the same args, whose
 * first element must be the mission.
 */
import {
  animateFrame,
  GuideWindow,
  type LightningRush,
  PrefabBuilder,
  PrefabWindowController,
  type RewardRecord,
  RewardsList,
  ScriptComponent,
  vandrel,
} from '#game';

const { resolveProperty } = PrefabBuilder;

export class LightningRushStartWindowPropertySource extends ScriptComponent<{ args: unknown }> {
  private readonly mission = resolveProperty<[LightningRush]>(this.options.args, this.context)[0];

  getTimeLeft(): number {
    return this.mission.getTimeLeft();
  }

  getWelcomeRewards(): RewardRecord {
    return this.mission.logic.getWelcomeRewards();
  }

  getPrize(): RewardRecord | undefined {
    // Places count from 0, so this is the prize for the first place.
    return this.mission.getPrizeByPlace(0);
  }

  onHelp(): void {
    GuideWindow.createMissionRulesWindow(this.mission);
  }
}

export class LightningRushStartWindowController extends PrefabWindowController<{ args: unknown }> {
  private readonly mission = resolveProperty<[LightningRush]>(this.options.args, this.context)[0];

  override onAttach(): void {
    const controls = new RewardsList(this.mission.logic.getWelcomeRewards()).listControls();
    // Shows the controls that belong to the welcome rewards, except the lives item.
    vandrel.focusManager.showControlsWhileFocused(
      controls.filter((name: string) => name !== 'MenuBarLivesItem'),
    );
  }

  override onReady(): void {
    animateFrame(this.view, this.find('background')!);
  }

  onButtonClicked(): void {
    // The mission is started before the window closes; when the timer runs out it closes without
    // this trigger.
    vandrel.missionManager.trigger('lightningRushStart', this.mission);
    this.closeWindow();
  }

  onTimerFinish(): void {
    this.closeWindow();
  }
}
