/*
 * Runs the starter pack window: the property source turns the product's reward into icons and
 * texts, and the controller plays the entrance and handles the purchase. Animation, timings and
 * item places come from a theme chosen by the product's itemId, which both classes read through
 * readTheme. The controller fetches the property source in onCreate, and onReady, onShow and the
 * purchase rely on it.
 */
import { DelayTime, FadeIn, type Node, type Point, ScaleTo, Sequence, Show } from '#engine';
import {
  formatAmount,
  Messages,
  OfferPropertySource,
  OfferWindowController,
  type PackOfferLogic,
  type Persons,
  Prefab,
  PrefabBuilder,
  Product,
  type Reward,
  type RewardRecord,
  RewardsList,
  StandartAnimations,
  UI,
  vandrel,
  WindowComponent,
  type WindowNode,
} from '#game';

/**
 * Sets the order on screen and filters as well: a new reward type has to be added here to be
 * listed.
 */
const ORDER = ['hard', 'energy', 'wands', 'soft', 'worker', 'unlimitedLives', 'troopCards', 'boosters'];
/** Their amounts are durations. */
const TIMED = new Set(['unlimitedLives', 'worker']);
const ICON_BOX = { width: 100, height: 100 };

/** In seconds. */
interface Appearance {
  delay?: number;
  duration?: number;
  /**
   * Plays the standard entrance instead of a fade; duration then has no effect.
   */
  showUp?: boolean;
}

interface Theme {
  windowAnimation?: string;
  button?: { appear?: Appearance };
  /** Without `positions` the items stand in a row. */
  rewards?: { appear?: Appearance; positions?: Point[] };
  discountLabel?: { appear?: Appearance };
  title?: { appear?: Appearance };
  closeButton?: Appearance;
}

class PackWindowPropertySource extends OfferPropertySource<PackOfferLogic> {
  getProduct(): Product {
    return this.logic.getProduct();
  }

  getTitle(): string {
    const { title, boughtMessageParams } = this.getProduct();
    // A product without a title of its own must bring boughtMessageParams with a title key.
    return title ?? Messages.get(boughtMessageParams!.title!);
  }

  getPriceText(): string {
    return this.getProduct().getCurrentPrice();
  }

  getRewards(): RewardRecord {
    return this.getProduct().reward!;
  }

  getRewardsCount(): number {
    const rewards = new RewardsList(this.getRewards()).listRewards();
    // Zero amounts and invisible rewards do not count, so a pack with nothing else gives 0 and the
    // prefab leaves out the panel.
    return rewards.filter((reward) => reward.getAmount() && !reward.descriptor.invisible).length;
  }

  /** Types that this game does not know are left out. */
  listRewards(): { icon: Node; text: string }[] {
    const rewards = new RewardsList(this.getRewards()).listRewards();
    // Walks ORDER and not the reward, so a product listing soft before hard still shows hard
    // first.
    return ORDER.flatMap((type) => rewards.filter((reward) => reward.type === type)).map((reward) => {
      const icon = reward.getIcon();
      UI.setDimensions(icon, ICON_BOX);
      return { icon, text: this.getRewardText(reward) };
    });
  }

  getRewardText(reward: Reward): string {
    // A reward that nobody counts, such as no ads, has no text.
    if (!reward.getText()) return '';
    const amount = reward.getAmount();
    if (TIMED.has(reward.type)) {
      const { title, toReplace } = Product.FormatTimePeriod(String(amount));
      return Messages.get(title!, toReplace);
    }
    const isPlain = reward.isCurrency() || reward.type === 'troopCards';
    // Currencies and troop cards show a formatted number; three of another kind read 'x3'.
    return isPlain ? String(formatAmount(Number(amount))) : `x${amount}`;
  }

  /**
   * The index counts items in the order of listRewards. Undefined leaves the item where the row
   * has put it.
   */
  getItemPosition(index: number): Point | undefined {
    return readTheme(this.getProduct()).rewards?.positions?.[index];
  }

  closeWindow(): void {
    const view = PrefabBuilder.resolveProperty<WindowNode>(this.options.view, this.context);
    WindowComponent.closeIfOpen(view);
  }
}

class PackWindowController extends OfferWindowController<PackOfferLogic> {
  declare hasAppeared?: boolean;
  declare source: PackWindowPropertySource;

  override onCreate(): void {
    super.onCreate();
    this.source = this.context.propertySources!.PackWindowPropertySource as PackWindowPropertySource;
  }

  protected override getWindowAnimation(): string | undefined {
    return readTheme(this.logic.getProduct()).windowAnimation;
  }

  protected override choosePersons(): Persons {
    return { left: this.findPerson('starter_pack', 'left'), right: this.findPerson('starter_pack', 'right') };
  }

  override onReady(): void {
    super.onReady();
    vandrel.paymentsLogic.onChangeStatus(() => this.updateButton(), this.node);
    this.updateButton();
  }

  private updateButton(): void {
    if (this.view.closed) return;
    const button = this.find<UI.Button>('buyButton')!;
    button.setString(this.source.getPriceText());
    // Buying needs a connection. A change of the payment status runs this again and switches the
    // button back.
    if (connector.payments.isConnected()) button.enable();
    else button.disable();
  }

  override onShow(): void {
    // The entrance plays once: a window that comes back from behind another keeps its items as
    // they are, and super.onShow is skipped too.
    if (this.hasAppeared) return;
    this.hasAppeared = true;
    super.onShow();
    const fire = (effect: string) => vandrel.effects.fire(effect, this.view);
    this.after(0.1, () => ['starter_pack.show', 'packwindow.show'].map(fire));
    this.after(0.3, () => fire('packwindow.land'));

    const { button, rewards, title, discountLabel, closeButton } = readTheme(this.logic.getProduct());
    this.after(rewards?.appear?.delay ?? 0, () => fire('packwindow.rewards'));
    // The rewards node is missing when the panel was left out, and the loop then has nothing to
    // do.
    for (const [index, item] of (this.find('rewards')?.children ?? []).entries()) {
      const place = this.source.getItemPosition(index);
      if (place) item.setPosition(place);
      appear(item, rewards?.appear);
    }
    appear(this.find('packTitle') ?? this.find('title'), title?.appear);
    appear(this.find('discountLabel'), discountLabel?.appear);
    appear(this.find('closeButton'), closeButton);
    if (button?.appear) grow(this.find('buyButton')!, button.appear);
  }

  onBuyClicked(): void {
    this.logic.buy((isBought) => isBought && this.source.closeWindow());
  }
}

function readTheme({ itemId }: Product): Theme {
  // An itemId of 'Pack_A' reads 'pack_a_theme_json'. The bundle must hold such a theme for each
  // pack on sale.
  const json = vandrel.bundles.starter_pack!.jsons[`${itemId.toLowerCase()}_theme_json`]!;
  return PrefabBuilder.readSized(json) as Theme;
}

function appear(node: Node | undefined, how?: Appearance): void {
  // A part that is missing, or for which the theme sets nothing, is left as it stands.
  if (!node || !how) return;
  const { delay = 0, duration = 0, showUp } = how;
  node.setVisible(false);
  node.setCascadeOpacityEnabledRecursively();
  if (!showUp) node.setOpacity(0);
  const entrance = showUp ? StandartAnimations.showUp(node) : new FadeIn(duration);
  // With a delay of 0.5 and a duration of 0.3 the node is hidden until 0.5 s and fully opaque at
  // 0.8. Show has to come before the entrance, which would otherwise play on a hidden node.
  node.runAction(new Sequence(new DelayTime(delay), new Show(), entrance));
}

/**
 * Takes just the delay from the theme; the growth from nothing to full size lasts 0.2 s.
 */
function grow(node: Node, { delay = 0 }: Appearance): void {
  node.setVisible(false);
  node.setScale(0);
  node.runAction(new Sequence(new DelayTime(delay), new Show(), new ScaleTo(0.2, 1)));
}

const components = { PackWindowPropertySource, PackWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
