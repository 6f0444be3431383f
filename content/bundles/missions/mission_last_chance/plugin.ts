/*
 * Runs the last chance window. The answer leaves through `view.stay`: staying sets it before the
 * window closes, while quitting only closes, so whoever opened the window must read a missing
 * value as no.
 */
import {
  animateFrame,
  type Mission,
  Prefab,
  PrefabBuilder,
  PrefabWindowController,
  type UI,
  vandrel,
  type WindowNode,
} from '#game';

const { resolveProperty } = PrefabBuilder;

class MissionLastChanceWindowController extends PrefabWindowController<{
  args: unknown;
  amount: unknown;
}> {
  declare view: WindowNode & { stay?: boolean };
  private readonly mission = resolveProperty<[Mission]>(this.options.args, this.context)[0];

  override onReady(): void {
    const { view } = this;
    animateFrame(view, this.find('background')!);
    // A slip of the thumb must not give a chest away.
    view.closeByHardwareBackButton = view.createListener(() => {
      // The back button counts as staying, and only while this window has the focus.
      if (vandrel.focusManager.checkEventNode(view)) this.onStay();
    });
  }

  override onShow(): void {
    const button = this.find<UI.Button>('stayButton')!;
    // Whether a chance is left is asked again at each showing.
    if (this.mission.hasLastChance()) button.enable();
    else button.disable();
    this.find<UI.LabelTTF>('amount')!.setString(resolveProperty<string>(this.options.amount, this.context));
    super.onShow();
  }

  onStay(): void {
    // Asked once more on the press, so a chance that ran out while the window stood open gives
    // false.
    this.view.stay = this.mission.hasLastChance();
    this.onQuit();
  }

  onQuit(): void {
    this.closeWindow();
  }
}

const components = { MissionLastChanceWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
