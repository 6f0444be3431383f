/*
 * Plays the arrival of newly won stickers and then sends them off. The constructor takes the list
 * from the book, and the content is a grid of sticker views with a pack in front. On the first
 * show a lone sticker comes straight in, while several come out of the pack under a prompt to
 * skip. Skipping, the end of the show or a rebuild leads to the prompt to collect, and the window
 * closes when the last sticker has landed.
 */
import { FadeIn, FadeOut, type Node, Sequence } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import type { Next } from '../../../core/ActionPlayer';
import { wait } from '../../../core/callbacks';
import { PseudoRandom } from '../../../core/PseudoRandom';
import { TapToSkip } from '../../../hud/TapToSkip';
import { createOneShot } from '../../../media/animations/skeletons';
import { addBackdrop } from '../../../scenes/windows/backdrop';
import { TurningWindow } from '../../../scenes/windows/TurningWindow';
import { fitToBox } from '../../../ui/layout/fitting';
import { forMode } from '../../../ui/layout/forMode';
import { defineStyles } from '../../../ui/styles/styles';
import { WrapGridLayout } from '../../../ui/widgets/WrapGridLayout';
import { vandrel } from '../../../vandrel';
import type { Sticker } from '../Sticker';
import { StickersCollection } from '../StickersCollection';
import { after, createFadingBox, put } from '../views/parts';
import { RewardStickerView } from '../views/RewardStickerView';
import { StickersPackView } from '../views/StickersPackView';

const STYLE = defineStyles('StickersRewardWindow', {
  grid: { margin: { x: 24, y: 44 }, padding: { top: 20, bottom: 20 } },
  prompt: { x: { align: 'center' }, y: { align: 'bottom', dy: 60 } } as const,
});

const SHARE_OF_SCENE = { width: 0.9, height: 0.65 };
/** A lone sticker is the whole show. */
const LARGEST_SCALE = 1.6;
/** For a large pack: with fewer, nobody could read the names. */
const COLUMNS = [4, 5, 8];
/**
 * The stagger between two stickers that leave the pack.
 */
const SECONDS_A_STICKER = 0.1;
/** As long as the shadow takes. */
const FADE_SECONDS = 0.2;

/**
 * Shared by `preload` and `listBundles`, so that what is loaded ahead is what the window will ask
 * for.
 */
function listBundlesFor(stickers: readonly Sticker[]): string[] {
  const pictures = stickers.map(({ collection }) => StickersCollection.getCollectionBundle(collection.index));
  return ['stickers_reward_window', 'sticker', ...pictures];
}

/** Opens a pack before the player's eyes. What comes out of it is in the book already. */
export class StickersRewardWindow extends TurningWindow<[stickers: readonly Sticker[]]> {
  readonly stickers: readonly Sticker[];
  stickersViews: RewardStickerView[] = [];
  stickersLayout!: WrapGridLayout;
  stickersSource!: StickersPackView;
  tapToSkip?: TapToSkip;
  tapToCollect?: TapToSkip;
  backdrop!: Node;
  /**
   * Keeps a repeated `onShow` from playing the show again, and tells `rebuildWindow` whether there
   * is a show to end.
   */
  private hasBegun = false;

  /**
   * Takes the new stickers off the book, so the next window does not show them again. They are
   * held in a local first, as `this` cannot be used before `super`.
   */
  constructor() {
    const book = vandrel.stickersBook!;
    const stickers = book.newStickers ?? [];
    book.newStickers = undefined;
    super(stickers);
    this.stickers = stickers;
  }

  /** For what the player is about to see, while something else still moves. */
  static preload(): void {
    // Only reads the list. It has to run before the window is constructed, for after that the list
    // is gone.
    vandrel.bundleLoader.preloadBundles(listBundlesFor(vandrel.stickersBook?.newStickers ?? []));
  }

  override listBundles(stickers: readonly Sticker[]): string[] {
    return listBundlesFor(stickers);
  }

  override onWindowLoaded(): void {
    const content = this.createContent();
    super.onWindowLoaded({ name: 'StickersRewardWindow', content, noBackground: true, closeButton: false });
  }

  protected createContent(): Node {
    const scene = vandrel.resolution.getSceneSize();
    const content = createFadingBox(scene.width * SHARE_OF_SCENE.width, scene.height * SHARE_OF_SCENE.height);
    this.stickersViews = this.stickers.map((sticker) => new RewardStickerView(sticker));
    const columns = this.calcColumnsCount(this.stickers.length);
    this.stickersLayout = new WrapGridLayout(this.stickersViews, { ...STYLE.grid, columns });
    fitToBox(this.stickersLayout, { width: content.width, height: content.height, maxScale: LARGEST_SCALE });
    put(content, this.stickersLayout);
    this.backdrop = addBackdrop(content);
    const pack = new StickersPackView(
      bundles.stickers_reward_window!.jsons.sticker_pack_json!,
      this.stickers.length,
    );
    // Measured from the middles, this sets the pack on the lower edge of the content: with heights
    // of 300 and 800 it lies at -250 and reaches down to -400.
    this.stickersSource = put(content, pack, 0, (pack.height - content.height) / 2, 1);
    return content;
  }

  /** A turn of the phone ends the show: all stickers are there, and wait to be taken. */
  override rebuildWindow(content: Node): void {
    // The timers from `receive` run on the window itself and would otherwise outlive the old
    // content.
    this.stopAllActions();
    for (const prompt of [this.tapToSkip, this.tapToCollect]) prompt?.hide();
    // The fields are cleared as well as hidden: `offerToCollect` makes a prompt only where there
    // is none.
    this.tapToSkip = undefined;
    this.tapToCollect = undefined;
    super.rebuildWindow(content);
    if (this.hasBegun) this.offerToCollect();
  }

  calcColumnsCount(count: number): number {
    // Up to three stickers stand in one row, four make 2 by 2 and six make 3 by 2. Five, seven and
    // more take the column count for the current mode.
    if (count <= 3) return count;
    return count === 4 || count === 6 ? count / 2 : forMode(COLUMNS);
  }

  /**
   * Empty, as `onShow` makes the entrance with the backdrop and the stickers.
   */
  override popUpAnimation(): void {}

  override onShow(): void {
    super.onShow();
    if (this.hasBegun) return;
    this.hasBegun = true;
    // With the shadow: at once it would be a dark blot on a bright map.
    this.backdrop.setOpacity(0);
    this.backdrop.runAction(new FadeIn(FADE_SECONDS));
    if (this.stickers.length === 1) {
      this.showOne(this.stickersViews[0]!);
      return;
    }
    this.tapToSkip = this.showPrompt(Messages.get('TapToSkip'), () => this.onSkip());
    this.stickersSource.showAnimation(() => this.receive());
  }

  override onResize(): void {
    super.onResize();
    // The prompt to skip is dropped before the one to collect is made, so there is one at most to
    // align.
    (this.tapToSkip ?? this.tapToCollect)?.setAlignment(STYLE.prompt);
  }

  private showPrompt(text: string, onSkip: () => void): TapToSkip {
    const prompt = new TapToSkip({ text, onSkip });
    this.addChild(prompt, 2);
    prompt.setAlignment(STYLE.prompt);
    prompt.show();
    return prompt;
  }

  private receive(): void {
    const views = this.stickersViews;
    // The shuffled order sets the delay: the first sticker leaves at once, the fourth after 0.3
    // seconds.
    for (const [turn, view] of PseudoRandom.GET().shuffle(views).entries()) {
      view.receiveStickerAnimation(SECONDS_A_STICKER * turn);
    }
    // With five stickers the skip prompt goes after 1.4 seconds and the collect prompt comes 1.5
    // later. Both timers are actions of the window, so `stopAllActions` cancels them together.
    const allIn = after(SECONDS_A_STICKER * views.length + 0.9, () => this.dropSkipPrompt());
    this.runAction(
      new Sequence(
        allIn,
        after(1.5, () => this.offerToCollect()),
      ),
    );
  }

  /** Most victories bring one: it needs no pack that opens, and the first tap takes it. */
  private showOne(view: RewardStickerView): void {
    view.receiveStickerAnimation(0);
    this.tapToCollect = this.showPrompt(Messages.get('Window.TapToContinue'), () => {
      // The tap may come while the sticker is still on its way, so its arrival is finished before
      // it is sent off.
      view.finishReceiveAnimation();
      this.collect();
    });
  }

  private dropSkipPrompt(): void {
    this.tapToSkip?.hide();
    this.tapToSkip = undefined;
  }

  onSkip(): void {
    // A tap that arrives after the prompt was dropped must not end the show a second time.
    if (!this.tapToSkip) return;
    this.dropSkipPrompt();
    // Cancels the timers of `receive`, which would otherwise go on towards their own offer to
    // collect.
    this.stopAllActions();
    this.stickersSource.stopAllActions();
    this.stickersSource.setVisible(false);
    put(this.content, createOneShot(bundles.stickers_reward_window!.jsons.flash_json!), 0, 0, 2);
    this.offerToCollect();
  }

  private offerToCollect(): void {
    // Reached from the timer, from a skip and from a rebuild, so some stickers may still be under
    // way.
    for (const view of this.stickersViews) view.finishReceiveAnimation();
    this.tapToCollect ??= this.showPrompt(Messages.get('Window.TapToContinue'), () => this.collect());
  }

  private collect(): void {
    vandrel.shadow.hide();
    this.backdrop.runAction(new FadeOut(FADE_SECONDS));
    this.tapToCollect = undefined;
    // Counts one landing for each sticker. The last one closes the window, unless it has been
    // closed or has left the running scene in the meantime.
    const onLanded = wait(this.stickersViews.length, () => this.closed || !this.running || this.close());
    for (const view of this.stickersViews) view.collectStickerAnimation(onLanded!);
  }

  /** Nothing is left to be seen. */
  override closeAnimation(done: Next): void {
    done();
  }
}
