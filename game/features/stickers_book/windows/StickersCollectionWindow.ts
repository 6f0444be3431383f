import { type Node, Sprite } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import { PrizeBarComponent } from '../../../levels/rewards/PrizeBarComponent';
import { createOneShot } from '../../../media/animations/skeletons';
import { column, createParagraph, row } from '../../../scenes/windows/parts';
import { TurningWindow } from '../../../scenes/windows/TurningWindow';
import { onClick } from '../../../ui/input/pointers';
import { wrapWithPadding } from '../../../ui/layout/fitting';
import { defineStyles } from '../../../ui/styles/styles';
import { vandrel } from '../../../vandrel';
import { Sticker } from '../Sticker';
import { StickersCollection } from '../StickersCollection';
import { JokerTooltip } from '../views/JokerTooltip';
import { put } from '../views/parts';
import { StickersBookJokerView } from '../views/StickersBookJokerView';
import { StickersComponent } from '../views/StickersComponent';
import type { StickerView } from '../views/StickerView';
import { claimPrize } from './StickersCompletedWindow';

const STYLE = defineStyles('StickersCollectionWindow', {
  margin: 16,
  padding: { x: 26, top: 66, bottom: 34 },
  head: { margin: 14 },
  prizeBar: { width: 400, sign: { scale: 0.6 } },
  jokers: { hideOnComplete: true },
  /** Narrow beside a check mark or the jokers. */
  completedText: { width: 560, narrow: 360, height: 100 },
  /** Before that text. */
  checkmark: undefined as { margin: number } | undefined,
  /** From the lower right corner of the page. */
  stamp: { dx: -14, dy: 4 } as { dx: number; dy: number } | undefined,
});

const BUNDLE = 'stickers_collection_window';
const GOAL = StickersCollection.STICKERS_IN_COLLECTION;

/** One page of the album. A joker fills a gap, and a full page pays its prize. */
export class StickersCollectionWindow extends TurningWindow<[collection: StickersCollection]> {
  collection!: StickersCollection;
  component!: StickersComponent;
  stickers: StickerView[] = [];
  stickerTooltip?: JokerTooltip;
  private bar?: PrizeBarComponent;

  override listBundles({ index }: StickersCollection): string[] {
    return [StickersCollection.getCollectionBundle(index), BUNDLE, 'sticker'];
  }

  override onWindowLoaded(collection: StickersCollection): void {
    this.collection = collection;
    super.onWindowLoaded({
      name: 'StickersCollectionWindow',
      title: Messages.get(collection.title),
      content: this.createContent(),
      noPadding: true,
    });
    const moveBar = () =>
      this.bar?.updateProgress(collection.getOpenedStickersAmount(), GOAL, { animated: true });
    collection.on('update', moveBar, this);
  }

  protected createContent(): Node {
    const { collection } = this;
    this.stickerTooltip = undefined;
    this.component = new StickersComponent(collection);
    this.stickers = this.component.stickers;
    for (const view of this.stickers) if (!view.sticker.isOpen()) this.offerJoker(view);
    if (collection.isPrizeCollected) this.stampPage();
    const head = this.createHead();
    const content = wrapWithPadding(column([head, this.component], { margin: STYLE.margin }), STYLE.padding);
    onClick(content, () => this.closeTooltip(), { interactiveScale: false });
    return content;
  }

  private stampPage(): void {
    if (!STYLE.stamp) return;
    const { component } = this;
    const stamp = new Sprite(bundles.stickers_collection_window!.frames.stamp_png);
    put(component, stamp, component.width / 2 + STYLE.stamp.dx, STYLE.stamp.dy - component.height / 2);
  }

  private createHead(): Node {
    if (!this.collection.isPrizeCollected) return row([this.createBar(), this.createJokers()], STYLE.head);
    const text = createCompletedText();
    return STYLE.jokers.hideOnComplete ? text : row([text, this.createJokers()], STYLE.head);
  }

  private createBar(): Node {
    const { collection } = this;
    const { frames } = bundles.stickers_collection_window!;
    this.bar = new PrizeBarComponent({
      reward: StickersCollection.getCollectionReward(collection.index),
      // The prize takes a moment to vanish, in which the window may be closed in another way.
      onCollect: () => this.closed || claimPrize(collection),
      progressBar: {
        progressImage: frames.progress_bar_png,
        progressBgImage: frames.progress_bar_bg_png,
        width: STYLE.prizeBar.width,
      },
    });
    this.bar.updateProgress(collection.getOpenedStickersAmount(), GOAL);
    if (frames.stickers_png)
      put(this.bar, new Sprite(frames.stickers_png), -this.bar.width / 2, 0, 1).setScale(
        STYLE.prizeBar.sign.scale,
      );
    return this.bar;
  }

  private createJokers(): Node {
    const jokers = new StickersBookJokerView(BUNDLE);
    onClick(jokers, () => {
      for (const [place, sticker] of this.collection.stickers.entries()) {
        if (!sticker.isOpen()) this.highlightSticker(place);
      }
    });
    return jokers;
  }

  highlightSticker(place: number): void {
    const view = this.stickers[place]!;
    if (view.getChildByName('highlight')) return;
    const light = createOneShot(bundles.stickers_collection_window!.jsons.highlight_sticker_json!);
    if (light.hasSkin(String(place))) light.setSkin(String(place));
    put(view, light, 0, 0, -1).name = 'highlight';
  }

  // Jokers

  private offerJoker(view: StickerView): void {
    const cheat = () => {
      this.closeTooltip();
      view.sticker.open();
    };
    const onDoubleClick = vandrel.config.debugMode ? cheat : undefined;
    const effect = 'ui.button.click';
    onClick(view, () => this.showTooltip(view), { interactiveScale: false, effect, onDoubleClick });
  }

  private showTooltip(view: StickerView): void {
    if (this.stickerTooltip?.view === view) return;
    this.closeTooltip();
    if (view.sticker.isOpen()) return;
    this.stickerTooltip = new JokerTooltip(view, this.content, () => this.useJoker(view.sticker));
    vandrel.tutorial.trigger('stickers_collection_window_tooltip_shown');
  }

  private closeTooltip(): void {
    this.stickerTooltip?.close();
    this.stickerTooltip = undefined;
  }

  private useJoker(sticker: Sticker): void {
    const { collection } = this;
    const { focusManager } = vandrel;
    if (this.closed || sticker.isOpen()) return;
    collection.jokerAnimationActive = true;
    sticker.open(Sticker.SOURCES.joker);
    collection.book.useJoker();
    this.close();
    const book: Node | undefined = focusManager.currentWindow();
    if (book instanceof vandrel.StickersBookWindow) {
      focusManager.display({
        focus: 'UseJoker',
        stack: true,
        action: (next) => book.useJokerAnimation(sticker, next),
      });
    } else collection.jokerAnimationActive = false;
  }

  override onClose(): void {
    this.closeTooltip();
    this.component.onClose();
  }
}

function createCompletedText(): Node {
  const { width, narrow, height } = STYLE.completedText;
  const isAlone = STYLE.jokers.hideOnComplete && !STYLE.checkmark;
  const text = createParagraph('StickersCollectionWindow.CompletedText', {
    width: isAlone ? width : narrow,
    height,
  });
  if (!STYLE.checkmark) return text;
  return row([new Sprite(bundles.stickers_collection_window!.frames.checkmarks_png), text], STYLE.checkmark);
}
