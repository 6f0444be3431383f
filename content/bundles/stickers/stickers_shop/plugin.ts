/*
 * Runs the shop for sticker products. The window controller makes a list of items from the
 * products, and an item controller resolves its own item in onCreate, from where its other methods
 * read it. An item also carries the window's controller, which lets a purchase close the window. A
 * separate component logs the opening.
 */
import { color, type FrameHandle, Node } from '#engine';
import {
  CloseRoundButton,
  ComponentUtils,
  Layout,
  Messages,
  Prefab,
  PrefabBuilder,
  PrefabWindowController,
  Product,
  RewardsListComponent,
  ScriptComponent,
  Sticker,
  StickersBook,
  type UI,
  vandrel,
  vandrelEvents,
  WindowTitle,
} from '#game';

interface ShopItem {
  product: Product;
  disabled: boolean;
  /** Index of the collection with which it goes on sale. */
  firstCollection: number;
  windowController: StickersShopWindowController;
}

const DISABLED_TINT = { color: color(200, 200, 200), opacity: 180 };

class StickersShopWindowController extends PrefabWindowController {
  override onCreate(): void {
    super.onCreate();
    this.view.name = 'StickersShopWindow';
  }

  override onReady(): void {
    const closeButton = new CloseRoundButton({ onClicked: () => this.closeWindow() });
    closeButton.name = 'closeButton';
    this.view.addChild(closeButton, 1);
    vandrel.focusManager.showControlsWhileFocused('MenuBarGoldItem');
  }

  /** In a place of its own: the title comes down by itself, and the layout around it may be arranged meanwhile. */
  createTitle(): Node {
    const place: Node & { onResize?(): void } = new Node();
    place.setAnchorPoint(0.5, 0.5);
    // Rebuilds the title and gives the place its scaled size. The size has to be set before the
    // title is positioned, as the centre is read from it.
    place.onResize = () => {
      const title = new WindowTitle(false, Messages.get('StickersShop.title'));
      place.removeAllChildren();
      place.setContentSize(title.width * title.scale, title.height * title.scale);
      title.setPosition(place.width / 2, place.height / 2);
      place.addChild(title);
      title.show();
      // The first call, made below, comes before the place has a parent and skips this; later
      // calls let the layout take in the new size.
      if (place.parent instanceof Layout) place.parent.reshape();
    };
    place.onResize();
    return place;
  }

  getItems(): ShopItem[] {
    const available = vandrel.stickersBook!.getAvailableCollections().length;
    return StickersBook.PRODUCTS.map((itemId) => {
      // A product that names no collection counts from 0, so it still needs one available
      // collection.
      const firstCollection = vandrel.VirtualProducts[itemId]!.availableAfterCollection ?? 0;
      const product = Product.CreateById(itemId)!;
      // A count is compared with an index: for collection 2, up to 2 available collections keep
      // the item disabled and 3 enable it.
      return { product, firstCollection, disabled: available <= firstCollection, windowController: this };
    });
  }
}

class StickersShopItemController extends ScriptComponent<{ item: unknown }> {
  declare item: ShopItem;

  override onCreate(): void {
    this.item = PrefabBuilder.resolveProperty<ShopItem>(this.options.item, this.context);
  }

  override onReady(): void {
    const { disabled, firstCollection } = this.item;
    // An item on sale stays just as the prefab made it.
    if (!disabled) return;
    // The prefab has to hold nodes of these names. Items on sale never look for them, so a renamed
    // node shows up only with a disabled item.
    const find = (name: string) => ComponentUtils.findChildByName(this.node, name)!;
    for (const part of ['image', 'ribbon', 'label'].map(find)) {
      part.setColor(DISABLED_TINT.color);
      part.setOpacity(DISABLED_TINT.opacity);
    }
    // The button then tells the level of the collection that the item waits for.
    const level = vandrel.stickersBook!.collections[firstCollection]!.getAvailableLevel();
    const button = find('buyButton') as UI.Button;
    button.setString(Messages.get('TileShop.tile.level', { level }));
    button.disable();
  }

  getImage(): FrameHandle {
    return this.item.product.icon as FrameHandle;
  }

  getTitle(): string {
    return this.item.product.title!;
  }

  getPrice(): string {
    return this.item.product.getCurrentPrice();
  }

  createRewards(): Node {
    return new RewardsListComponent(this.item.product.reward!, {
      small: true,
      font: vandrel.styles.FONTS.WINDOW_SMALL_TEXT,
      textDirection: vandrel.UI.HORIZONTAL,
      margin: { x: 14 },
      noShowControls: true,
    });
  }

  onBuyClicked(): void {
    const { product, windowController } = this.item;
    const reward = product.reward!;
    // True for { stickers: 1 }, but not for { stickers: 1, coins: 100 }: one other type is enough
    // to make it a mixed reward.
    const isStickersOnly = Object.keys(reward).every((type) => type === 'stickers');
    // A purchase that did not go through leaves the window open. For stickers alone, the usual
    // reward window is turned off in the call below and the book gives the prize itself; both must
    // depend on the same flag, or the player would see two presentations or none.
    const onAnswer = (isBought: boolean) => {
      if (!isBought) return;
      if (isStickersOnly) vandrel.stickersBook!.givePrize(Number(reward.stickers), Sticker.SOURCES.buy);
      windowController.closeWindow();
    };
    product.buy(onAnswer, { noRewardWindow: isStickersOnly });
  }
}

class StickersShopWindowLogger extends ScriptComponent {
  override onAttach(): void {
    vandrel.metrics.logEvent(vandrelEvents.STICKERS_SHOP_OPEN);
  }
}

/**
 * The shorthand keys are the class names, so renaming a class also changes the name it is
 * registered under.
 */
const components = { StickersShopItemController, StickersShopWindowController, StickersShopWindowLogger };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
