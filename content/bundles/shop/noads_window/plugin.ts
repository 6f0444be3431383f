/*
 * Runs the window that sells the noAds product: the property source derives price, note and badge
 * from the product, and the controller handles the close button, the layout, the purchase and the
 * restore. The controller borrows its product from the property source at the start of onReady and
 * later compares pending purchases with it. A completed purchase, a matching restore and a click
 * on the footnote all lead to closeWindow.
 */
import { CallFunc, DelayTime, type Node, Sequence, TEXT_ALIGNMENT_CENTER } from '#engine';
import {
  ComponentMap,
  type ControlNames,
  createRestoreLink,
  deliverBought,
  formatAmount,
  getEnlargement,
  ICONS_BY_NAME,
  Messages,
  type NoAdsOfferLogic,
  OfferPropertySource,
  OfferWindowController,
  type Persons,
  Prefab,
  PrefabBuilder,
  type Product,
  RewardWindow,
  UI,
  vandrel,
  vandrelEvents,
} from '#game';

const { resolveFont, resolveProperty } = PrefabBuilder;
const { NOADS_PRODUCT, EARN } = vandrelEvents;

class NoAdsWindowPropertySource extends OfferPropertySource<NoAdsOfferLogic> {
  /**
   * Must stay above the bonus, whose initialiser reads it. The reward needs an entry besides
   * noAds, because the bonus is taken apart without a check.
   */
  readonly product = this.logic.getProduct();
  /** What comes with the purchase. */
  private readonly bonus = Object.entries(this.product.reward!).find(([type]) => type !== 'noAds')!;

  getTitle(): string {
    return this.product.title ?? '';
  }

  getPrice(): string {
    return this.product.getCurrentPrice();
  }

  getNoteText(): string {
    const [type, amount] = this.bonus;
    // A message written for this bonus type wins; otherwise the general note is used with the same
    // amount.
    const ofBonus = `NoAdsWindow.note.${type}`;
    return Messages.get(Messages.has(ofBonus) ? ofBonus : 'NoAdsWindow.note', {
      amount: formatAmount(Number(amount)),
    });
  }

  getBonusAmountText(): string {
    return `+${this.bonus[1]}`;
  }

  getBadgeText(): string {
    const [type, amount] = this.bonus;
    // A type without an icon shows the bare amount, so 500 becomes '500'.
    return `${ICONS_BY_NAME[type] ?? ''}${amount}`;
  }
}

interface ControllerOptions {
  /** HUD controls that stay shown. */
  controls?: ControlNames;
  /** Roles, of which the first known one looks in. */
  persons?: [string, string];
  /** Seconds. */
  closeButtonDelay?: number;
  footNote: { height: number; underline: { height: number } };
  restore: { font: string; underline: { height: number } };
  rewardedAdsNote?: { text: string; font: string; sidePadding: number; y: number };
}

class NoAdsWindowController extends OfferWindowController<NoAdsOfferLogic, ControllerOptions> {
  declare product: Product;
  declare background: Node;
  declare note?: UI.LabelTTF;

  /**
   * Options go through resolveProperty at each use, against the context of this controller.
   */
  private read<Name extends keyof ControllerOptions>(name: Name): ControllerOptions[Name] {
    return resolveProperty(this.options[name], this.context);
  }

  override onReady(): void {
    const { node, view, logic } = this;
    // Product and background are set before super.onReady, so that anything it calls on this
    // controller finds them.
    this.product = ComponentMap.get(node, NoAdsWindowPropertySource)!.product;
    this.background = this.find('background')!;
    super.onReady();
    const controls = this.read('controls');
    if (controls) vandrel.focusManager.showControlsWhileFocused(controls);
    logic.updateNudgeTime();
    vandrel.eventBus.on('changePendingRestore', () => this.checkPendingRestore(), view);
    vandrel.paymentsLogic.onChangeStatus(() => this.updatePrice(), node);
    vandrel.metrics.logEvent(NOADS_PRODUCT.WINDOW_OPEN);
    // Made a direct child of the view, since onAfterResize looks it up there by name and places it
    // in the view's coordinates.
    this.find('footNote')?.replaceParent(view);
  }

  protected override choosePersons(): Persons | undefined {
    const { personLeft, personRight } = vandrel.bundles.noads_window!.jsons;
    // Persons that come with the bundle win over roles, and one side is enough; the other then
    // stays undefined. With neither persons nor roles the result is undefined.
    if (personLeft || personRight)
      return { left: personLeft && { json: personLeft }, right: personRight && { json: personRight } };
    const roles = this.read('persons');
    return roles && vandrel.persons.choose(...roles);
  }

  private updatePrice(): void {
    // A payment status can change after closing, when the button must no longer be touched.
    if (!this.view.closed) this.find<UI.Button>('buy')?.setString(this.logic.getPriceText());
  }

  override onShow(): void {
    super.onShow();
    const delay = this.read('closeButtonDelay');
    const closeButton = this.find('closeButton');
    // A delay of zero or none leaves the button visible. Otherwise it is hidden again at each show
    // and comes back after the delay.
    if (delay && closeButton) {
      closeButton.setVisible(false);
      closeButton.runAction(
        new Sequence(new DelayTime(delay), new CallFunc(() => closeButton.setVisible(true))),
      );
    }
    this.checkPendingRestore();
  }

  override onAfterResize(): void {
    super.onAfterResize();
    const { view, background } = this;
    const style = this.read('rewardedAdsNote');
    if (style) {
      // The label is made at the first resize and reused, while fitting and placing are repeated
      // with the new width. A background 600 wide with a sidePadding of 20 leaves 560 for the
      // text.
      if (!this.note) {
        this.note = UI.generateOnlyText(Messages.get(style.text), resolveFont(style.font, this.context)!);
        this.note.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
        background.addChild(this.note);
      }
      this.note.fitTo(background.width - 2 * style.sidePadding);
      this.note.setPosition(background.width / 2, style.y);
    }
    const footNote = view.getChildByName('footNote')!;
    const scale = getEnlargement();
    const height = scale * footNote.height;
    // Right under the frame: at the edge of an upright screen it would stand among the flowers.
    const frameBottom = view.convertToNodeSpace(background.convertToWorldSpace()).y;
    footNote.setScale(scale);
    // With a height of 60 and the frame's bottom at 200, the centre is at 170, so the note touches
    // the frame. With the bottom at 30 the centre is at 30, which keeps the note from dropping
    // below the screen's edge at 0.
    footNote.setPosition(view.width / 2, Math.max(height, frameBottom) - height / 2);
  }

  /** The store says that it is paid already: the restore gives it, once this window has made way. */
  private checkPendingRestore(): void {
    const purchase = vandrel.paymentsLogic.pendingPurchaseToRestore;
    // Compared by itemId, so a pending purchase with another productId for the same item counts as
    // well.
    if (purchase && connector.payments.getProduct(purchase.productId)?.itemId === this.product.itemId)
      this.closeWindow();
  }

  onBuy(): void {
    const { product } = this;
    const onAnswer = (isBought: boolean) => {
      // A purchase that did not go through leaves the window open for another try.
      if (!isBought) return;
      deliverBought(product.reward!, {
        event: EARN.PURCHASE,
        focus: 'NoAdsWindowReward',
        createWindow: RewardWindow.createPurchaseWindow,
        mark() {
          product.logBuyItem();
          vandrel.metrics.logEvent(NOADS_PRODUCT.WINDOW_PURCHASE);
        },
      });
      this.closeWindow();
    };
    // The usual reward window is turned off because deliverBought is handed one of its own.
    product.buy(onAnswer, { noRewardWindow: true });
  }

  createFootNote(): Node {
    const { height, underline } = this.read('footNote');
    const text = UI.generateOnlyText(
      Messages.get('NoAdsWindow.footnote'),
      resolveFont('WHITE_TEXT', this.context)!,
    );
    // The clickable box takes its height from the options rather than from the text, so the touch
    // area does not depend on the font.
    const link = UI.createBox(text.width, height);
    text.setPosition(text.width / 2, height / 2);
    const line = UI.drawUnderline(text, underline);
    link.addChild(text);
    link.addChild(line);
    // Half a text height below the centre puts the line at the lower edge of the letters.
    line.setPosition(text.x, text.y - text.height / 2);
    UI.onClick(link, () => this.closeWindow());
    return link;
  }

  createRestore(): Node | undefined {
    const { font, underline } = this.read('restore');
    const onFound = () => this.closeWindow();
    return createRestoreLink({ font: resolveFont(font, this.context)!, underline, onFound });
  }
}

const components = { NoAdsWindowPropertySource, NoAdsWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
