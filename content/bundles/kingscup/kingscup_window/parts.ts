/** What the two windows of the cup have in common. */
import {
  animateFrame,
  type KingsCupMission,
  Messages,
  PrefabBuilder,
  PrefabWindowController,
  ScriptComponent,
} from '#game';

const { resolveProperty } = PrefabBuilder;

export class CupPropertySource extends ScriptComponent<{ args: unknown }> {
  /**
   * The window's first argument is the mission. As a field it is resolved once, right after the
   * base constructor, so subclasses can rely on it.
   */
  readonly mission = resolveProperty<[KingsCupMission]>(this.options.args, this.context)[0];

  getTitle(): string {
    return Messages.get('Missions.KingsCup.Title');
  }

  getTimeLeft(): number {
    return this.mission.getTimeLeft();
  }
}

export class CupController extends PrefabWindowController<{ args: unknown }> {
  /**
   * Resolved as in the property source, so both hold the mission the window was opened with.
   */
  readonly mission = resolveProperty<[KingsCupMission]>(this.options.args, this.context)[0];

  /**
   * A subclass that overrides this must call it, or the frame stays still.
   */
  override onReady(): void {
    animateFrame(this.view, this.find('background')!);
  }

  onTimerFinish(): void {
    this.closeWindow();
  }
}
