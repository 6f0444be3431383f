/*
 * Runs the window of a sale that delivers a parcel a day. The property source turns the sale's
 * logic and the options into what the prefab shows, and keeps the selected day; the controller
 * passes a new selection on to the cards and the paper. A parcel arrives from a purchase or from
 * takeReady, then its card opens, the paper hands out the rewards and the window closes. While
 * that lasts, isOpening holds back rebuilding.
 */
import { type AlignmentRule, FadeOut, Hide, Node, Sequence, type Size } from '#engine';
import {
  ComponentMap,
  ComponentUtils,
  EMPTY_FUNCTION,
  forMode,
  Messages,
  OfferPropertySource,
  OfferWindowController,
  once,
  type PerMode,
  type Persons,
  type RewardRecord,
  type RewardsList,
  type SuppliesSaleLogic,
  type UI,
  vandrel,
} from '#game';
import { nameDay, SupplyDayController } from './day';
import { SuppliesPaperBehavior } from './SuppliesPaperBehavior';

interface Padding {
  x: number;
  top: number;
  bottom: number;
}

/**
 * PerMode values go through forMode when they are read; the plain ones hold for every resolution.
 */
export interface SuppliesWindowOptions {
  /** Size of the content, before its scale. */
  size: PerMode<Size>;
  contentScale?: PerMode<number>;
  contentPadding: PerMode<Padding>;
  ribbonSize: PerMode<Size>;
  rewardsSize: PerMode<Size>;
  rewardsMargin?: PerMode<number>;
  descriptionFitTo: PerMode<Partial<Size>>;
  timerTextFitTo: PerMode<Partial<Size>>;
  paperSize: Size;
  /** The key of its text. */
  paperTitle: string;
  paperTitleDimensions: Size;
  rewardsFont: string;
  rewardsIconSize: Size;
}

export class SuppliesWindowPropertySource extends OfferPropertySource<
  SuppliesSaleLogic,
  SuppliesWindowOptions
> {
  /**
   * Begins with the next day to be delivered. With seven rewards the stage can reach 7, which the
   * limit turns into 6, the last day.
   */
  selectedStage = Math.min(this.getStage(), this.getLastDay());
  /** Only while it is on sale. */
  readonly product = this.logic.canBuy() ? this.logic.getProduct() : undefined;

  getTitle(): string {
    return Messages.get('Supplies.title');
  }

  getDirection(): string {
    return vandrel.resolution.isVertical() ? 'vertical' : 'horizontal';
  }

  /** Size of the frame: the same before and after the purchase. */
  getSize(): Size {
    // With a wrapper of 1150 by 536, scale 1 and paddings of 66, 90 and 72, the frame is 1282 by
    // 698. The padding is added after scaling and so keeps its size.
    const { width, height } = this.getWrapperSize();
    const { x, top, bottom } = this.getContentPadding();
    const scale = this.getContentScale();
    return { width: width * scale + 2 * x, height: height * scale + top + bottom };
  }

  getWrapperSize(): Size {
    return forMode(this.options.size);
  }

  getContentAlignment(): AlignmentRule {
    const { x, bottom } = this.getContentPadding();
    return { x: { align: 'left', dx: x }, y: { align: 'bottom', dy: bottom } };
  }

  getContentScale(): number {
    return forMode(this.options.contentScale ?? 1);
  }

  getContentPadding(): Padding {
    return forMode(this.options.contentPadding);
  }

  getStage(): number {
    return this.logic.getStage();
  }

  getSelectedStage(): number {
    return this.selectedStage;
  }

  getGridDays(): { day: number }[] {
    // The last day is left out, having its own card: seven rewards give days 0 to 5.
    return Array.from({ length: this.getLastDay() }, (_, day) => ({ day }));
  }

  getLastDay(): number {
    return this.logic.reward.length - 1;
  }

  getPaperSize(): Size {
    return this.options.paperSize;
  }

  getRibbonSize(): Size {
    return forMode(this.options.ribbonSize);
  }

  getPaperTitleDimensions(): Size {
    return this.options.paperTitleDimensions;
  }

  getPaperAnimation(): string[] {
    return vandrel.resolution.isVertical() ? ['open_vert', 'animation_vert'] : ['open', 'animation'];
  }

  getPaperTitle(): string {
    return nameDay(this.options.paperTitle, this.selectedStage);
  }

  getRewards(): RewardRecord | undefined {
    return this.logic.reward[this.selectedStage];
  }

  getRewardsBox(): Size {
    return forMode(this.options.rewardsSize);
  }

  /**
   * The margin is added only if the options name one, so the list never receives an undefined
   * margin.
   */
  getRewardsOptions(): object {
    const { rewardsFont, rewardsIconSize, rewardsMargin } = this.options;
    return {
      event: 'PURCHASE',
      font: rewardsFont,
      textDirection: 'vertical',
      textMargin: 0,
      iconWrap: rewardsIconSize,
      fitToBox: this.getRewardsBox(),
      ...(rewardsMargin && { margin: forMode(rewardsMargin) }),
    };
  }

  getDescriptionFitTo(): Partial<Size> {
    return forMode(this.options.descriptionFitTo);
  }

  getTimerTextFitTo(): Partial<Size> {
    return forMode(this.options.timerTextFitTo);
  }

  getDescription(): string {
    // Stage 0 means nothing is delivered yet. With seven rewards, stages 1 to 6 get the text
    // between parcels and stage 7 the closing one.
    if (!this.getStage()) return Messages.get('Supplies.bowWindowText');
    const hasAll = this.getStage() > this.getLastDay();
    return Messages.get(hasAll ? 'Supplies.gotAllRewards' : 'Supplies.rewardWindowText');
  }

  getTimeLeft(): number {
    return this.logic.getTimeLeft();
  }

  showTimer(): boolean {
    return this.getTimeLeft() > 0;
  }

  showButton(): boolean {
    return Boolean(this.product);
  }

  getPrice(): string {
    // Holds only while showButton is true; the prefab builds the button and the old price under
    // that condition.
    return this.product!.getCurrentPrice();
  }

  getOldPrice(): string {
    return Messages.get('Supplies.oldPrice', { price: this.logic.calcOldPrice(this.product!) });
  }
}

export class SuppliesWindowController extends OfferWindowController<SuppliesSaleLogic> {
  static readonly OLD_PRICE_OPACITY = 170;
  static readonly OPENING_DAY_Z_ORDER = 3;

  /**
   * Indexed by the day itself, not by the order in which the cards are found.
   */
  private readonly days: SupplyDayController[] = [];
  private isOpening = false;

  private get source(): SuppliesWindowPropertySource {
    return ComponentMap.get(this.node, SuppliesWindowPropertySource)!;
  }

  private get paper(): SuppliesPaperBehavior {
    return ComponentUtils.findComponent(this.node, SuppliesPaperBehavior)!;
  }

  override onReady(): void {
    super.onReady();
    const { node, logic } = this;
    Node.PerformRecursive(node, (child) => {
      const day = ComponentMap.get(child, SupplyDayController);
      // Each card tells its own day, so the last one, outside the grid, lands in its place as
      // well.
      if (day) this.days[day.source.day] = day;
    });
    // Rewards mean that a parcel came with the purchase; without them only the button needs a new
    // look.
    logic.onPurchaseFinished = (_isBought, rewards) =>
      rewards ? this.openBox(rewards) : this.updateButton();
    // Clears the handler with the node, or the logic would go on calling a window that is gone.
    node.addCleaner(() => {
      logic.onPurchaseFinished = undefined;
    });
    vandrel.paymentsLogic.onChangeStatus(() => this.updateButton(), node);
    this.updateButton();
    this.strikeOldPrice();
  }

  private updateButton(): void {
    const { product } = this.source;
    // A rebuild in the middle of the opening would replace the very nodes that are being animated.
    if (this.isOpening) return;
    // The old price beside it changes too.
    if (product && product.getCurrentPrice() !== this.logic.getProduct().getCurrentPrice()) {
      this.rebuild();
      return;
    }
    // With no product there is no button, hence the optional calls.
    const button = this.find<UI.Button>('button');
    if (product?.isAvailable()) button?.enable();
    else button?.disable();
  }

  private strikeOldPrice(): void {
    const [oldPrice, text, line] = ['oldPrice', 'oldPriceText', 'strikethrough'].map((name) =>
      this.find(name),
    );
    // The nodes are missing when nothing is on sale.
    if (!oldPrice || !text || !line) return;
    // The line takes the width of the text: 12 wide under a text of 180, it is stretched 15 times.
    line.setScale(text.width / line.width, 1);
    // The opacity is set on the parent, and reaches text and line only by cascading.
    oldPrice.setCascadeOpacityEnabledRecursively();
    oldPrice.setOpacity(SuppliesWindowController.OLD_PRICE_OPACITY);
  }

  override onShow(): void {
    super.onShow();
    // Leaves the window some time on view before a parcel that is already waiting opens.
    this.after(1, () => {
      this.logic.onWindowShowUpFinished();
      this.openReadyBox();
    });
  }

  protected override choosePersons(): Persons | undefined {
    if (vandrel.resolution.isVertical()) return undefined;
    // Falls back to one of the common persons if the bundle has none for the left side.
    return this.findPerson('supplies_window', 'left') ?? vandrel.persons.choose('seller', 'worker');
  }

  override onAfterResize(): void {
    super.onAfterResize();
    if (!this.isOpening) this.rebuildIfTurned();
  }

  buyProduct(): void {
    this.logic.buyProduct(this.source.product);
  }

  /**
   * The day comes second, after the context; the card itself passes only the day.
   */
  selectDay(_context: unknown, day: number): void {
    this.showDay(day);
  }

  private showDay(day: number, done?: () => void): void {
    for (const one of this.days) one.selectDay(day);
    // Must precede changeDay, which rebuilds the title and the rewards from this value.
    this.source.selectedStage = day;
    this.paper.changeDay(done);
  }

  /** Behind another window the parcel waits until this one shows again. */
  openReadyBox(): void {
    // The order matters: takeReady comes last, so nothing is taken while the window is hidden or
    // closed.
    const rewards = this.view.visible && !this.view.closed && this.logic.takeReady();
    if (rewards) this.openBox(rewards);
  }

  /** Its own focus keeps touches and the back key away meanwhile. */
  private openBox(rewards: RewardsList): void {
    const { focusManager } = vandrel;
    this.isOpening = true;
    const action = (next: () => void) => {
      // Both the end of the animation and the cleaning of the node call it, and next may run only
      // once.
      const end = once(next);
      // The server's copy may close the window in the middle of it.
      this.node.addCleaner(() => {
        rewards.updateViewAmount();
        end();
      });
      this.playOpening(rewards, () => {
        end();
        this.closeWindow();
      });
    };
    // If an important focus is already held, the opening runs at once under it and there is no
    // next step to release.
    if (focusManager.getState().important) action(EMPTY_FUNCTION);
    else focusManager.display({ focus: 'suppliesReceiveRewards', stack: true, keepControls: true, action });
  }

  /** Movement of the day that has just been delivered. */
  private playOpening(rewards: RewardsList, done: () => void): void {
    // Relies on the stage having been raised for this parcel already: stage 3 opens day 2.
    const day = this.logic.getStage() - 1;
    const collect = () => {
      // Any of these may be absent, depending on the sale and the timer, and is then skipped.
      for (const name of ['description', 'timer', 'oldPrice', 'button']) {
        this.find(name)?.setCascadeOpacityEnabledRecursively();
        this.find(name)?.runAction(new Sequence(new FadeOut(0.2), new Hide()));
      }
      this.paper.receiveRewards(rewards);
      this.after(0.5, done);
    };
    // The rewards are collected only after the card's open animation has completed.
    const open = () => this.days[day]!.receiveRewards(SuppliesWindowController.OPENING_DAY_Z_ORDER, collect);
    // If another day is on the paper, it slides to the delivered one first, so that the rewards
    // collected are those on view.
    if (this.source.selectedStage === day) open();
    else this.showDay(day, open);
  }
}
