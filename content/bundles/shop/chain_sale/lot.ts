/*
 * Runs one lot of the chain. The property source answers what the prefab asks, mostly by whether
 * the lot is opened, and passes a tap on to the logic or to the lock. The controller holds that
 * state and plays the changes: open makes a locked lot ready for taps when it becomes the first,
 * and the hand-over marks it as claimed when the logic reports its rewards. Both find each other,
 * one through the context and the other through the node.
 */
import {
  CallFunc,
  DelayTime,
  FadeIn,
  FadeOut,
  type FrameHandle,
  Hide,
  type Node,
  type Point,
  Sequence,
  Show,
  type Sprite,
} from '#engine';
import {
  type ChainSaleLogic,
  ComponentMap,
  Messages,
  PrefabBuilder,
  type Product,
  Rebuildable,
  type RewardRecord,
  type RewardsList,
  type RewardsListComponent,
  ScriptComponent,
  type Spine,
  showCollecting,
  UI,
  vandrel,
} from '#game';
import { LOT, MARGIN } from './measures';

class LotComponent<Options = object> extends ScriptComponent<Options & { stage: unknown; logic: unknown }> {
  protected readonly stage = PrefabBuilder.resolveProperty<number>(this.options.stage, this.context);
  protected readonly logic = PrefabBuilder.resolveProperty<ChainSaleLogic>(this.options.logic, this.context);
}

export class ChainSaleLotPropertySource extends LotComponent<{ openedButtonType: string }> {
  /**
   * A copy of what the logic gave last; refresh has to run before it is shown anew.
   */
  private product = this.logic.getProduct(this.stage);

  refresh(): void {
    this.product = this.logic.getProduct(this.stage);
  }

  /** The prefab asks before the components are on their node. */
  isOpened(): boolean {
    return (this.context.propertySources!.ChainSaleLotController as ChainSaleLotController).opened;
  }

  /** Undefined for a free lot. */
  getProduct(): Product | undefined {
    return this.product;
  }

  isLocked(): boolean {
    return !this.isOpened();
  }

  hasArrow(): boolean {
    return !this.logic.isLast(this.stage);
  }

  getArrowPosition(): Point {
    // In the middle of the gap to the next lot: half a margin below this one in a column, half a
    // margin to its right in a row.
    const [x, y] = vandrel.resolution.isVertical()
      ? [LOT.width / 2, -MARGIN / 2]
      : [LOT.width + MARGIN / 2, LOT.height / 2];
    return { x: x * vandrel.resolutionScale, y: y * vandrel.resolutionScale };
  }

  getArrowRotation(): number {
    // The drawing points to the right, so a quarter turn makes it point down.
    return vandrel.resolution.isVertical() ? 90 : 0;
  }

  getTileFrame(): FrameHandle {
    const { frames } = vandrel.bundles.chain_sale!;
    return this.isOpened() ? frames.free_tile_bg! : frames.paid_tile_bg!;
  }

  getRewardsBgFrame(): FrameHandle {
    const { frames } = vandrel.bundles.chain_sale!;
    return this.isOpened() ? frames.free_rewards_bg! : frames.paid_rewards_bg!;
  }

  getRewards(): RewardRecord | undefined {
    return this.logic.getReward(this.stage);
  }

  getButtonText(): string {
    // A free lot has no product and so falls back to the word for free.
    return this.product?.getCurrentPrice() ?? Messages.get('FREE');
  }

  getButtonType(): string | undefined {
    // A locked lot gets none from here, as the prefab names its button itself.
    return this.isOpened() ? this.options.openedButtonType : undefined;
  }

  getParticlesName(name: string): string {
    // On an upright screen "open" becomes "open_vertical".
    return vandrel.resolution.isVertical() ? `${name}_vertical` : name;
  }

  getParticlesAnimation(): string | undefined {
    return this.isOpened() ? this.getParticlesName('animation') : undefined;
  }

  onButtonClicked(): void {
    // A locked lot just shakes its lock. One that has been handed over comes here too, as it is no
    // longer opened, so a second tap buys nothing.
    if (this.isOpened()) this.logic.buyLot(this.stage, this.product);
    else (this.node.getChildByName('lock') as Spine | undefined)?.setAnimation(0, 'refuse', false);
  }
}

export class ChainSaleLotController extends LotComponent {
  /** It takes taps: later than the logic says, by the time of the hand-over. */
  opened = this.logic.isOpened(this.stage);

  private get source(): ChainSaleLotPropertySource {
    return ComponentMap.get(this.node, ChainSaleLotPropertySource)!;
  }

  private find<Found extends Node = Node>(name: string): Found {
    return this.node.getChildByName(name) as Found;
  }

  override onReady(): void {
    const { logic, stage, node, source } = this;
    // Rewards mean that the lot is taken. Without them the purchase came to nothing, and the
    // button is brought up to date for another try.
    logic.onLotPurchaseFinished[stage] = (_isBought, rewards) =>
      rewards ? this.handOver(rewards) : this.updateButton();
    // Otherwise the logic would go on holding the callback of a lot whose node is gone.
    node.addCleaner(() => delete logic.onLotPurchaseFinished[stage]);
    // Only a lot with a product has a price and a status that can change.
    if (source.getProduct()) vandrel.paymentsLogic.onChangeStatus(() => this.updateButton(), node);
    if (this.opened) this.takeTaps();
    this.updateButton();
  }

  private takeTaps(): void {
    // Makes the whole lot take taps, not just its button, with the same outcome.
    UI.onClick(this.node, () => this.source.onButtonClicked(), {
      interactiveScale: false,
      effect: 'ui.button.click',
    });
  }

  private get rays(): Spine {
    return this.find('rays');
  }

  private updateButton(): void {
    const button = this.find<UI.Button>('button');
    // First, so that text and state come from the same, current product.
    this.source.refresh();
    button.setString(this.source.getButtonText());
    // Compared with false on purpose: a free lot gives undefined here and has to stay enabled.
    if (this.source.getProduct()?.isAvailable() === false) button.disable();
    else button.enable();
  }

  open(done: () => void): void {
    const { node, source } = this;
    // Has to come before the frames are asked for below, since the source picks them by it.
    this.opened = true;
    this.takeTaps();
    const particles = this.find<Spine>('particles');
    // The prefab hides the particles and the rays of a locked lot.
    particles.setVisible(true);
    particles.setAnimationAndIdleAfter(source.getParticlesName('open'), source.getParticlesName('animation'));
    this.rays.setVisible(true);
    this.rays.setAnimationAndIdleAfter('open', 'animation');
    this.find<Sprite>('tile').setSpriteFrame(source.getTileFrame());
    this.find<Sprite>('rewardBg').setSpriteFrame(source.getRewardsBgFrame());
    const lock = this.find<Spine>('lock');
    lock?.setAnimation(0, 'open', false);
    lock?.setCompleteListenerRemove();
    const renewButton = () => {
      // A quick finger has taken it already, and its button is on its way out.
      if (this.opened) {
        // Builds the button again, now by the opened state, which turns the blue one into the gold
        // one. The new one then needs its text and state set.
        ComponentMap.get(node, Rebuildable)!.rebuildChild('button');
        this.updateButton();
      }
      // Called even if the lot has been taken meanwhile, as the row waits for it to end its
      // receiving of rewards.
      done();
    };
    node.runAction(new Sequence(new DelayTime(0.1), new CallFunc(renewButton)));
  }

  private handOver(rewards: RewardsList): void {
    // At once, so that further taps do not buy and a pending renewal leaves the fading button
    // alone.
    this.opened = false;
    this.find<Spine>('particles').setAnimation(0, this.source.getParticlesName('close'), false);
    this.rays.setAnimation(0, 'close', false);
    vandrel.effects.fire('chain_sale.lot.open', this.node);
    showCollecting(this.find<RewardsListComponent>('rewards'), rewards, { noWinEffect: true });
    const [button, claimed, checkmark] = [
      this.find('button'),
      this.find('claimed'),
      this.find<Spine>('checkmark'),
    ];
    // Lets the button's children fade along with it.
    button.setCascadeOpacityEnabledRecursively();
    button.runAction(new Sequence(new FadeOut(0.1), new Hide()));
    // Starts from nothing, so that it does not flash up between Show and FadeIn.
    claimed.setOpacity(0);
    const tick = () => {
      checkmark.setVisible(true);
      checkmark.setAnimation(0, 'open', false);
    };
    // Waits 0.1 seconds, just as long as the button takes to fade, because the text and the
    // checkmark stand at its height.
    claimed.runAction(new Sequence(new DelayTime(0.1), new Show(), new CallFunc(tick), new FadeIn(0.1)));
  }
}
