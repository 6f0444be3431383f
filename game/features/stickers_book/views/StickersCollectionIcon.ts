import { CallFunc, DelayTime, easeBounceOut, easeOut, Node, ScaleTo, Sequence, Sprite } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import { PrizeBarComponent } from '../../../levels/rewards/PrizeBarComponent';
import { Spine } from '../../../media/Spine';
import { createParagraph, showOnTop } from '../../../scenes/windows/parts';
import { onClick } from '../../../ui/input/pointers';
import { forMode } from '../../../ui/layout/forMode';
import { DECORATORS } from '../../../ui/styles/decorators';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { generateOnlyText } from '../../../ui/text/texts';
import { Button } from '../../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../../ui/widgets/buttonStyles';
import { vandrel } from '../../../vandrel';
import { StickersCollection } from '../StickersCollection';
import { StickersCollectionWindow } from '../windows/StickersCollectionWindow';
import { claimPrize } from '../windows/StickersCompletedWindow';
import { createName, put, writeOnBadge } from './parts';

/** From the middle of the icon. */
const STYLE = defineStyles('StickersCollectionIcon', {
  /** Long names stand side by side, and on a wide screen all is small. */
  width: [216, 216, 224],
  height: 276,
  border: { dy: 52 },
  title: { width: [196, 196, 204], height: 48, smallest: 30, dy: -48 },
  unavailable: { opacity: 255 },
  footnote: { dy: -102 },
  /** Without a width the progress is a text. */
  prizeBar: {
    width: 180,
    withText: false,
    prize: { x: { align: 'right', dx: 8 }, y: { align: 'center', dy: 4 } },
  } as const,
  claim: { width: 200, height: 70 },
  claimPadding: { left: 0.25, right: 0.25, top: 0.05, bottom: 0.05 },
  availableText: { width: 220, height: 90 },
  badge: { dx: 62, dy: 108, withText: false, textWidth: 70, rotation: 20 },
});

const COLLECT_SECONDS = 3.5;
const GOAL = StickersCollection.STICKERS_IN_COLLECTION;

/** A collection in the book: its picture, its name, and how far the prize is. */
export class StickersCollectionIcon extends Node {
  readonly isAvailable: boolean;
  bg?: Spine;
  progress?: Node;
  availableText?: Node;
  badge?: Node;

  constructor(readonly collection: StickersCollection) {
    super();
    this.name = `collection${collection.index}`;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(forMode(STYLE.width), STYLE.height);
    this.isAvailable = collection.isAvailable();
    if (this.isAvailable) onClick(this as Node, () => this.openCollection());
    this.updateBadge();
    collection.on('hideAttention', () => this.removeBadge(), this);
    collection.on('update', () => this.updateProgress(), this);
  }

  /** Called by the scroll view before the icon is first seen. */
  fill(): void {
    const { collection } = this;
    this.bg = new Spine(bundles.stickers_book_window!.jsons.icon_border_json!);
    put(this, this.bg, 0, STYLE.border.dy).setAnimation(0, this.isAvailable ? 'idle' : 'close');
    const { width, dy, ...box } = STYLE.title;
    const font = this.isAvailable
      ? FONTS.STICKERS_COLLECTION_TEXT
      : FONTS.STICKERS_COLLECTION_UNAVAILABLE_TEXT;
    const title = put(this, createName(collection.title, font, { ...box, width: forMode(width) }), 0, dy, 1);
    if (!this.isAvailable) title.setOpacity(STYLE.unavailable.opacity);
    if (this.isAvailable) {
      put(this, new Sprite(collection.icon), 0, STYLE.border.dy + 3);
      this.replaceProgress(collection.getOpenedStickersAmount());
    } else this.showUnlockLevel();
  }

  private showUnlockLevel(): void {
    const text = createParagraph('StickersCollectionWindow.AvailableText', {
      ...STYLE.availableText,
      font: FONTS.STICKERS_AVAILABLE_TEXT,
      values: { level: this.collection.getAvailableLevel() },
    });
    this.availableText = put(this, text, 0, STYLE.footnote.dy);
  }

  private openCollection(): void {
    vandrel.tutorial.trigger('stickers_collection_icon_clicked');
    showOnTop('StickersCollectionWindow', () => new StickersCollectionWindow(this.collection));
  }

  // Progress

  private replaceProgress(opened: number): void {
    this.progress?.removeFromParent();
    this.progress = put(this, this.createProgress(opened), 0, STYLE.footnote.dy);
  }

  private createProgress(opened: number): Node {
    const { collection } = this;
    const { frames, jsons } = bundles.stickers_book_window!;
    if (collection.isPrizeCollected) return new Sprite(frames.checkmarks_png);
    if (opened === GOAL) {
      return new Button({
        ...STYLE.claim,
        // A little less room at its ends: a long word would be too small on a phone held sideways.
        type: { ...BUTTON_STYLE.Images.small_button_green, SKIP_RESOLUTION: { padding: STYLE.claimPadding } },
        text: Messages.get('Claim.Button'),
        onClicked: () => claimPrize(collection),
      });
    }
    if (!STYLE.prizeBar.width) {
      // The page may be as light as the font.
      const font = { ...FONTS.STICKERS_BOOK_WHITE_FONT, stroke: DECORATORS.REWARDS_TEXT_STROKE };
      return generateOnlyText(`${opened}/${GOAL}`, font);
    }
    const bar = new PrizeBarComponent({
      reward: StickersCollection.getCollectionReward(collection.index),
      prize: jsons.collection_prize_json,
      prizePosition: STYLE.prizeBar.prize,
      progressBar: {
        progressImage: frames.collection_progress_bar_png,
        progressBgImage: frames.collection_progress_bar_bg_png,
        width: STYLE.prizeBar.width,
        removeBarText: !STYLE.prizeBar.withText,
      },
    });
    bar.updateProgress(opened, GOAL);
    return bar;
  }

  updateProgress(animated?: boolean): void {
    const { collection, progress } = this;
    if (!progress || collection.jokerAnimationActive) return;
    const opened = collection.getOpenedStickersAmount();
    if (opened < GOAL && progress instanceof PrizeBarComponent)
      progress.updateProgress(opened, GOAL, { animated });
    else this.replaceProgress(opened);
  }

  setPrizeBarTooltipEnabled(enabled: boolean): void {
    if (this.progress instanceof PrizeBarComponent) this.progress.setTooltipEnabled(enabled);
  }

  /** Waits for the sticker that a joker has opened, and swells when it lands. Until then the bar stands still. */
  collect(done: () => void): void {
    const swell = new Sequence(
      new DelayTime(COLLECT_SECONDS),
      new CallFunc(() => this.bg?.setAnimation(0, 'open')),
      new ScaleTo(0.25, 1.2).easing(easeOut(2)),
      new ScaleTo(0.25, 1).easing(easeBounceOut()),
    );
    // Also when the phone is turned meanwhile, and the icon goes.
    this.runAction(
      swell.setFinalize(() => {
        this.collection.jokerAnimationActive = false;
        if (this.running) this.updateProgress(true);
        done();
      }),
    );
  }

  // The badge

  updateBadge(): void {
    if (this.collection.hasAttention()) this.createBadge();
    else this.removeBadge();
  }

  createBadge(): void {
    if (this.badge) return;
    const { dx, dy, withText, ...writing } = STYLE.badge;
    this.badge = put(this, new Sprite(bundles.stickers_book_window!.frames.collection_badge_png), dx, dy, 2);
    if (withText) writeOnBadge(this.badge, writing);
  }

  removeBadge(): void {
    this.badge?.removeFromParent();
    this.badge = undefined;
  }
}
