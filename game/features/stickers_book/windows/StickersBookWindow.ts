import type { FrameHandle, Node } from '#engine';
import { Sprite } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import type { Next } from '../../../core/ActionPlayer';
import { vandrelEvents } from '../../../core/vandrelEvents';
import { PrizeBarComponent } from '../../../levels/rewards/PrizeBarComponent';
import { RewardWindow } from '../../../levels/rewards/RewardWindow';
import { createOneShot } from '../../../media/animations/skeletons';
import { Flags } from '../../../player/Flags';
import type { FocusStep } from '../../../scenes/focus/FocusManager';
import { windowStep } from '../../../scenes/focus/windowStep';
import { column, row, showOnTop } from '../../../scenes/windows/parts';
import { TurningWindow } from '../../../scenes/windows/TurningWindow';
import { Offers } from '../../../shop/offers';
import { GuideWindow } from '../../../system/prompts/GuideWindow';
import { onClick } from '../../../ui/input/pointers';
import { forMode } from '../../../ui/layout/forMode';
import { ScrollView } from '../../../ui/scroll/ScrollView';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { generateOnlyText } from '../../../ui/text/texts';
import { GridLayout } from '../../../ui/widgets/GridLayout';
import type { LabelTTF } from '../../../ui/widgets/LabelTTF';
import { vandrel } from '../../../vandrel';
import type { Sticker } from '../Sticker';
import type { StickersBook } from '../StickersBook';
import { isStartTutorialActive } from '../StickersBookStartTutorial';
import { StickersCollection } from '../StickersCollection';
import { after, createFadingBox, createPanel, fillCounter, put } from '../views/parts';
import { playJoker } from '../views/playJoker';
import { StickersBookJokerView } from '../views/StickersBookJokerView';
import { StickersCollectionIcon } from '../views/StickersCollectionIcon';
import { StickersRewardWindow } from './StickersRewardWindow';
import { StickersShopWindow } from './StickersShopWindow';

const STYLE = defineStyles('StickersBookWindow', {
  margin: 16,
  padding: { x: 36, top: 62, bottom: 32 },
  /** The last row or column is cut, so that one sees that there is more. */
  scroll: [
    { width: 664, height: 1000 },
    { width: 1220, height: 580 },
    { width: 1220, height: 580 },
  ],
  gridPadding: 8,
  scrollBarPadding: 12,
  pointsBar: [{ width: 320 }, { width: 460 }, { width: 460 }],
  /** Upright it holds "40/40", else "360/360" too. */
  counter: { width: [132, 172, 172], textWidth: [100, 142, 142], margin: 10 },
  // The counters that there are.
  collectionsAmount: true,
  stickersAmount: true,
});

const BUNDLE = 'stickers_book_window';
const ACTIONS_FOCUS = 'stickersBookActions';
const UPRIGHT_COLUMNS = 3;
const { GOAL_POINTS, STICKERS_IN_COLLECTION } = StickersCollection;
/** The bar fills its last stretch before the player's eyes. */
const POINTS_TO_FILL = 50;

/** All collections, the points towards the next joker, and the jokers. */
export class StickersBookWindow extends TurningWindow<[book: StickersBook]> {
  stickersBook!: StickersBook;
  icons: StickersCollectionIcon[] = [];
  scroll!: ScrollView;
  progressView!: PrizeBarComponent;
  collectionsAmount?: LabelTTF;
  stickersAmount?: LabelTTF;
  jokerAmount!: StickersBookJokerView;

  override listBundles(): string[] {
    return [BUNDLE, 'sticker', 'badge'];
  }

  override onWindowLoaded(book: StickersBook): void {
    this.stickersBook = book;
    const offer = {
      text: Messages.get('StickersShopWindow.Title'),
      onClicked: () => this.onOfferClicked(),
      offerType: Offers.TYPES.STICKERS_PACK,
      bundle: BUNDLE,
      badgeText: Messages.get('StickersBookWindow.offerBadge'),
    };
    super.onWindowLoaded({
      name: 'StickersBookWindow',
      title: Messages.get('StickersBookWindow.Title'),
      content: this.createContent(),
      noPadding: true,
      help() {
        showGuide('StickersBookHelp', 'StickersBookGuideWindow', 'stickers_book_guide_window');
        vandrel.effects.fire('stickers.book.guide');
      },
      offerWindowButton: vandrel.flags.monetization === Flags.MONETIZATION_DISABLED ? undefined : offer,
    });
    book.on('update', () => this.updateCounters(), this);
    book.on('updatePoints', () => this.progressView.updateProgress(book.points, GOAL_POINTS), this);
    vandrel.metrics.logEvent(vandrelEvents.STICKERS_BOOK_WINDOW_OPEN);
  }

  /** A turn builds the offer anew, and only `onShow` would bring it in. */
  override rebuildWindow(content: Node): void {
    super.rebuildWindow(content);
    if (this.visible) this.windowOffer?.show();
  }

  onOfferClicked(): void {
    showOnTop('StickersShopWindow', () => new StickersShopWindow());
  }

  // Content

  protected createContent(): Node {
    const { frames } = bundles.stickers_book_window!;
    const hasStickers = STYLE.stickersAmount && !vandrel.resolution.isVertical();
    const collections = STYLE.collectionsAmount ? createCounter(frames.collection_number_png!) : undefined;
    const stickers = hasStickers ? createCounter(frames.cards_number_png!) : undefined;
    this.collectionsAmount = collections?.text;
    this.stickersAmount = stickers?.text;
    this.jokerAmount = new StickersBookJokerView(BUNDLE);
    onClick(this.jokerAmount, () => showGuide('GuideWindow', 'JokerGuideWindow', 'joker_guide_window'));
    this.updateCounters();
    const counters = [collections?.node, stickers?.node, this.createPointsBar(), this.jokerAmount];
    const { margin, padding, counter } = STYLE;
    return column([this.createPage(), row(counters, { margin: counter.margin })], { margin, padding });
  }

  private createPage(): Node {
    const isUpright = vandrel.resolution.isVertical();
    const icons = this.stickersBook.collections.map((collection) => new StickersCollectionIcon(collection));
    this.icons = icons;
    const grid = new GridLayout(isUpright ? icons : reorderForHorizontalScreen(icons), {
      columns: isUpright ? UPRIGHT_COLUMNS : Math.ceil(icons.length / 2),
      margin: { x: 0, y: 0 },
      padding: { x: STYLE.gridPadding, y: STYLE.gridPadding },
    });
    const { width, height } = forMode(STYLE.scroll);
    this.scroll = new ScrollView(grid, {
      direction: isUpright ? ScrollView.DIR_VERTICAL : ScrollView.DIR_HORIZONTAL,
      childrenVisibility: true,
      outOfBoundaryScale: false,
    });
    this.scroll.setContentSize(width, height);
    // Clear of the buttons under the icons.
    this.scroll.setBarPadding({ sidePadding: STYLE.scrollBarPadding });
    this.scroll.scrollTo(ScrollView.SCROLLS.UPPER_LEFT);
    this.scroll.visibilityHandler!.fillVisible();
    const page = createFadingBox(width + STYLE.gridPadding, height + STYLE.gridPadding);
    put(page, createPanel(bundles.stickers_book_window!.frames.page_png!, page.width, page.height));
    put(page, this.scroll);
    return page;
  }

  private createPointsBar(): Node {
    const book = this.stickersBook;
    const { frames } = bundles.stickers_book_window!;
    const bar = new PrizeBarComponent({
      prize: false,
      progressBar: {
        progressImage: frames.progress_bar_png,
        progressBgImage: frames.progress_bar_bg_png,
        width: forMode(STYLE.pointsBar).width,
      },
    });
    this.progressView = bar;
    bar.updateProgress(book.points, GOAL_POINTS);
    if (vandrel.config.debugMode) onClick(bar, () => book.incPoints(GOAL_POINTS - book.points));
    const sign = new Sprite(frames.joker_number_png);
    const box = createFadingBox(bar.width + sign.width / 2, sign.height);
    put(box, bar, sign.width / 4);
    put(box, sign, (sign.width - box.width) / 2);
    return box;
  }

  private updateCounters(): void {
    const book = this.stickersBook;
    const all = book.collectionsAmount;
    this.collectionsAmount?.setString(`${book.getCompletedCollectionsAmount()}/${all}`);
    this.stickersAmount?.setString(`${book.getOpenedStickersAmount()}/${all * STICKERS_IN_COLLECTION}`);
  }

  // What has happened since the player last looked

  override onShow(): void {
    super.onShow();
    const { focusManager } = vandrel;
    const book = this.stickersBook;
    // The windows of these steps uncover this one too, and then the steps go on by themselves.
    if (this.closed || focusManager.findFocus(ACTIONS_FOCUS)) return;
    focusManager.display({
      focus: ACTIONS_FOCUS,
      stack: true,
      actions: [
        (next) => (book.newStickers?.length ? windowStep(() => new StickersRewardWindow())(next) : next()),
        (next) => {
          for (const icon of this.icons) icon.updateBadge();
          const news = this.icons.find(({ collection }) => collection.hasAttention());
          if (news && !isStartTutorialActive()) this.scroll.scrollTo(news);
          next();
        },
        (next) => (book.isFullPoints() ? this.runJokersActions(next) : next()),
      ],
    });
  }

  runJokersActions(done: Next): void {
    const book = this.stickersBook;
    // Timed by the window: a turn of the phone replaces the bar, whose call-back would never come.
    const step =
      (seconds: number, action: () => void): FocusStep =>
      (next) => {
        action();
        this.runAction(after(seconds, next));
      };
    this.progressView.updateProgress(GOAL_POINTS - POINTS_TO_FILL, GOAL_POINTS);
    this.runAction(after(0.1, () => vandrel.effects.fire('stickers.book.full', this)));
    vandrel.focusManager.compound(done, [
      step(0.8, () => this.progressView.updateProgress(book.points, GOAL_POINTS, { animated: true })),
      step(0.7, () => {
        const light = createOneShot(bundles.stickers_book_window!.jsons.progressbar_light_json!);
        put(this.progressView, light, this.progressView.width / 2, 0, 1);
      }),
      windowStep(() => new RewardWindow({ joker: book.exchangePointsToJokers() })),
      (next) => void this.runAction(after(0.3, next)),
      step(0, () => this.jokerAmount.animateCollect()),
    ]);
  }

  useJokerAnimation(sticker: Sticker, done: Next): void {
    const { index } = sticker.collection;
    // The collection's window has just let go of the sticker's picture.
    const pictures = [this.stickersBook.collectionBundle(index)];
    vandrel.bundleLoader.loadBundles(pictures, { owner: this });
    this.addCleaner(() => vandrel.bundleLoader.deleteBundles(pictures, this));
    this.scroll.scrollTo(this.icons[index]);
    this.icons[index]!.createBadge();
    const play = () => {
      const icon = this.icons[index]!;
      playJoker(sticker, { window: this as Node, counter: this.jokerAmount, icon });
      icon.collect(() => {
        icon.updateBadge();
        done();
      });
    };
    this.runAction(after(0.3, play));
  }
}

function createCounter(icon: FrameHandle): { node: Node; text: LabelTTF } {
  const { width, textWidth } = STYLE.counter;
  const node = createFadingBox(0, 0);
  const text = generateOnlyText('', { ...FONTS.STICKERS_BOOK_WHITE_FONT, size: 30 });
  text.fitTo(forMode(textWidth));
  fillCounter(node, icon, bundles.stickers_book_window!.frames.number_bg_png!, text, forMode(width));
  return { node, text };
}

/** In two rows, the order runs down each column. */
function reorderForHorizontalScreen<T>(items: readonly T[]): T[] {
  return [0, 1].flatMap((line) => items.filter((_, index) => index % 2 === line));
}

function showGuide(focus: string, name: string, bundleName: string): void {
  const bundle = bundles[bundleName]!;
  const { first_stage_png, second_stage_png, third_stage_png } = bundle.frames;
  const stagesContent = () =>
    [first_stage_png, second_stage_png, third_stage_png].map((frame) => new Sprite(frame));
  showOnTop(focus, () => new GuideWindow({ name, bundle, stagesContent }));
}
