import { DelayTime, FadeIn, type Node, type Point, ScaleTo, Sequence, Show } from '#engine';
import {
  Messages,
  OfferPropertySource,
  OfferWindowController,
  type PackOfferLogic,
  type Persons,
  Prefab,
  type Product,
  RewardsList,
  StandartAnimations,
  UI,
  vandrel,
} from '#game';

const ORDER = ['hard', 'energy', 'wands', 'soft', 'worker', 'unlimitedLives', 'troopCards', 'boosters'];
const ICON_BOX = { width: 100, height: 100 };

/** In seconds. */
interface Appearance {
  delay?: number;
  duration?: number;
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
    return title ?? Messages.get(boughtMessageParams!.title!);
  }

  getPriceText(): string {
    return this.getProduct().getCurrentPrice();
  }

  /** Types that this game does not know are left out. */
  listRewards(): { icon: Node; text: string }[] {
    const rewards = new RewardsList(this.getProduct().reward!).listRewards();
    return ORDER.flatMap((type) => rewards.filter((reward) => reward.type === type)).map((reward) => {
      const icon = reward.getIcon();
      UI.setDimensions(icon, ICON_BOX);
      return { icon, text: `${reward.isCurrency() ? '' : 'x'}${reward.getAmount()}` };
    });
  }
}

class PackWindowController extends OfferWindowController<PackOfferLogic> {
  declare hasAppeared?: boolean;

  protected override getWindowAnimation(): string | undefined {
    return this.readTheme().windowAnimation;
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
    const button = this.find<UI.Button>('buyButton')!;
    if (connector.payments.isConnected()) button.enable();
    else button.disable();
  }

  override onShow(): void {
    if (this.hasAppeared) return;
    this.hasAppeared = true;
    super.onShow();
    const fire = (effect: string) => vandrel.effects.fire(effect, this.view);
    this.after(0.1, () => ['starter_pack.show', 'packwindow.show'].map(fire));
    this.after(0.3, () => fire('packwindow.land'));

    const { button, rewards, title, discountLabel, closeButton } = this.readTheme();
    this.after(rewards?.appear?.delay ?? 0, () => fire('packwindow.rewards'));
    for (const [index, item] of this.find('rewards')!.children.entries()) {
      const place = rewards?.positions?.[index];
      if (place) item.setPosition(place.x * vandrel.resolutionScale, place.y * vandrel.resolutionScale);
      appear(item, rewards?.appear);
    }
    appear(this.find('packTitle') ?? this.find('title'), title?.appear);
    appear(this.find('discountLabel'), discountLabel?.appear);
    appear(this.find('closeButton'), closeButton);
    if (button?.appear) grow(this.find('buyButton')!, button.appear);
  }

  private readTheme(): Theme {
    const key = `${this.logic.getProduct().itemId.toLowerCase()}_theme_json`;
    return vandrel.bundles.starter_pack!.jsons[key]!.getJson<Theme>();
  }

  onBuyClicked(): void {
    this.logic.buy((isBought) => isBought && this.closeWindow());
  }
}

function appear(node: Node | undefined, how?: Appearance): void {
  if (!node || !how) return;
  const { delay = 0, duration = 0, showUp } = how;
  node.setVisible(false);
  node.setCascadeOpacityEnabledRecursively();
  if (!showUp) node.setOpacity(0);
  const entrance = showUp ? StandartAnimations.showUp(node) : new FadeIn(duration);
  node.runAction(new Sequence(new DelayTime(delay), new Show(), entrance));
}

function grow(node: Node, { delay = 0 }: Appearance): void {
  node.setVisible(false);
  node.setScale(0);
  node.runAction(new Sequence(new DelayTime(delay), new Show(), new ScaleTo(0.2, 1)));
}

const components = { PackWindowPropertySource, PackWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
