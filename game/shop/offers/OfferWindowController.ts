import { CallFunc, DelayTime, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { type CollectListOptions, RewardsListComponent } from '../../levels/rewards/RewardsListComponent';
import type { RewardsList } from '../../player/rewards/RewardsList';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveProperty } from '../../scenes/prefabs/references';
import type { PersonDescription } from '../../scenes/windows/companions';
import { PrefabWindowController } from '../../scenes/windows/PrefabWindowController';
import { type Persons, WindowPersons } from '../../scenes/windows/WindowPersons';
import { animateFrame } from '../../scenes/windows/windowAnimations';
import { vandrel } from '../../vandrel';
import type { Offer } from './Offer';
import type { Logic } from './OfferConfig';

/** The base of what answers the references of an offer's window. */
export class OfferPropertySource<OwnLogic extends Logic, Options = object> extends ScriptComponent<
  Options & { view: unknown; args: unknown }
> {
  readonly logic = resolveProperty<[Offer<OwnLogic>]>(this.options.args, this.context)[0].logic;
}

/** What the prefab windows of offers have in common. */
export class OfferWindowController<
  OwnLogic extends Logic,
  Options extends object = object,
> extends PrefabWindowController<Options & { args: unknown }> {
  declare offer: Offer<OwnLogic>;
  declare logic: OwnLogic;
  /** The layout for which the content was built. */
  declare private mode: number;
  declare private persons?: WindowPersons;

  override onCreate(): void {
    super.onCreate();
    [this.offer] = resolveProperty<[Offer<OwnLogic>]>(this.options.args, this.context);
    this.logic = this.offer.logic;
    this.mode = vandrel.resolution.mode;
  }

  override onReady(): void {
    const [frame, persons] = [this.find('background')!, this.choosePersons()];
    animateFrame(this.view, frame, this.getWindowAnimation());
    if (persons) this.persons = new WindowPersons(persons, this.view, [frame]);
    vandrel.focusManager.showControlsWhileFocused('MenuBarGoldItem');
    this.offer.on('outdated', () => this.closeWindow(), this.node);
  }

  override onShow(): void {
    super.onShow();
    this.persons?.update();
    this.persons?.showUp();
  }

  override onAfterResize(): void {
    this.persons?.update();
  }

  /** A name of `WINDOW_ANIMATIONS`; without one the window comes and goes like all others. */
  protected getWindowAnimation(): string | undefined {
    return undefined;
  }

  /** Who stands beside the frame. */
  protected choosePersons(): Persons | undefined {
    return undefined;
  }

  /** A character that the bundle brings for this side. */
  protected findPerson(bundle: string, side: 'left' | 'right'): PersonDescription | undefined {
    const json = bundles[bundle]!.jsons[`${side}_person_json`];
    return json && { json };
  }

  /** Never after the content is gone. */
  after(seconds: number, call: () => void): void {
    this.node.runAction(new Sequence(new DelayTime(seconds), new CallFunc(call)));
  }

  /** For a window whose layout follows the way the screen is held. */
  rebuildIfTurned(): void {
    this.rebuild(() => this.mode !== vandrel.resolution.mode);
  }
}

/** Lets rewards that the player has got fly from where `shown` has promised them. That one stays, pale. */
export function showCollecting(
  shown: RewardsListComponent,
  rewards: RewardsList,
  options?: CollectListOptions,
): void {
  const flying = new RewardsListComponent(rewards, shown.options);
  flying.setPosition(shown.x, shown.y);
  flying.setScale(shown.scale);
  shown.parent!.addChild(flying);
  shown.setCascadeOpacityEnabledRecursively();
  shown.setOpacity(90);
  flying.receiveRewardsAnimation(options);
}
