/*
 * Shows a full sticker collection together with its prize. Claiming takes the prize from the
 * collection, closes the window that was current and puts this one on top. The stickers are built
 * as one stack; on the first show they slide out into a fan and the prize drops in below. Closing
 * runs this backwards while the rewards fly off, and the window's closing goes on only once both
 * are done.
 */
import {
  DelayTime,
  easeBackIn,
  easeBackOut,
  FadeIn,
  FadeOut,
  MoveBy,
  MoveTo,
  type Node,
  RotateTo,
  Sequence,
  Show,
  Spawn,
} from '#engine';
import { Messages } from '../../../bundles/Messages';
import type { Next } from '../../../core/ActionPlayer';
import { RewardsListComponent } from '../../../levels/rewards/RewardsListComponent';
import type { RewardsList } from '../../../player/rewards/RewardsList';
import { addBackdrop } from '../../../scenes/windows/backdrop';
import { showOnTop } from '../../../scenes/windows/parts';
import { VandrelWindow } from '../../../scenes/windows/VandrelWindow';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { vandrel } from '../../../vandrel';
import { StickersCollection } from '../StickersCollection';
import { after, createFadingBox, put } from '../views/parts';
import type { StickerView } from '../views/StickerView';

const STYLE = defineStyles('StickersCompletedWindow', {
  /** As wide as the open fan. */
  width: 860,
  height: 900,
  stack: { dy: 170 },
  fan: { dx: 80, dy: 4 },
  prize: { dy: -200, margin: 30, scale: 1.5, fall: { y: 100 } },
});

/**
 * A card at step s starts s * 0.08 seconds late on opening and (steps - s) * 0.08 on closing. Four
 * steps cover nine cards, places 0 to 8; a further step would make the closing delay negative.
 */
const FAN = { seconds: 0.35, stepSeconds: 0.08, stepDegrees: 3, steps: 4 };

/** Takes a full collection's prize, and shows it in place of the window in which it was claimed. */
export function claimPrize(collection: StickersCollection): void {
  const window = vandrel.focusManager.currentWindow();
  const prize = collection.onPrizeCollect();
  // Without a prize the claim stops here, and the window in which it was made stays open.
  if (!prize) return;
  if (window) vandrel.focusManager.closeWindow(window);
  showOnTop('StickersCompletedWindow', () => new StickersCompletedWindow(collection.index, prize));
}

/** How many cards from the middle a sticker lies: they go right and left in turn. */
const stepOf = (place: number) => Math.floor((place + 1) / 2);

/** Fans out a full collection above its prize, which the player has already. */
export class StickersCompletedWindow extends VandrelWindow<[collectionIndex: number, prize: RewardsList]> {
  stickers: StickerView[] = [];
  rewardList!: RewardsListComponent;
  private backdrop!: Node;
  /**
   * The fan and the prize move by offsets from where they are, so a second run in `onShow` would
   * shift them twice.
   */
  private isFanned = false;

  constructor(
    readonly collectionIndex: number,
    private readonly prize: RewardsList,
  ) {
    super(collectionIndex, prize);
    // It may end before it was built, or with its scene.
    this.addCleaner(() => prize.updateViewAmount());
  }

  /**
   * The index comes as an argument: the field of the same value is not set until the base
   * constructor has returned.
   */
  override listBundles(index: number): string[] {
    return ['stickers_completed_window', StickersCollection.getCollectionBundle(index), 'sticker'];
  }

  override onWindowLoaded(): void {
    const content = createFadingBox(STYLE.width, STYLE.height);
    const { stickers } = vandrel.stickersBook!.collections[this.collectionIndex]!;
    // Each later sticker gets a lower order than the one before, so the first lies on top of the
    // stack and in the middle of the fan.
    this.stickers = stickers.map((sticker, place) =>
      put(content, new (sticker.getViewClass())(sticker), 0, STYLE.stack.dy, -place),
    );
    this.backdrop = addBackdrop(content);
    const { dy, margin, fall } = STYLE.prize;
    const list = new RewardsListComponent(this.prize, {
      font: FONTS.WHITE_TEXT,
      margin: { x: margin },
      shine: true,
    });
    // Starts `fall.y` above its place, at -200 + 100 = -100; the drop in `onShow` takes off the
    // same 100.
    this.rewardList = put(content, list, 0, dy + fall.y);
    list.setScale(STYLE.prize.scale);
    list.setCascadeOpacityEnabledRecursively();
    list.setOpacity(0);
    list.setVisible(false);
    super.onWindowLoaded({
      name: 'StickersCompletedWindow',
      title: Messages.get('StickersCompletedWindow.Title'),
      content,
      noBackground: true,
      closeButtonDelay: 1,
    });
  }

  override onShow(): void {
    super.onShow();
    if (this.isFanned) return;
    this.isFanned = true;
    this.runAction(after(0.5, () => vandrel.effects.fire('stickers.window.open', this)));
    for (const [place, view] of this.stickers.entries()) {
      // Place 3 has step 2 and is odd, so it goes 160 right and 8 down, turned by 6 degrees, after
      // 0.66 seconds. Place 4 mirrors it on the left, and place 0 does not move.
      const step = stepOf(place);
      const side = place % 2 ? step : -step;
      const to = { x: view.x + side * STYLE.fan.dx, y: view.y - step * (step - 1) * STYLE.fan.dy };
      const move = new MoveTo(FAN.seconds, to).easing(easeBackOut());
      const open = new Spawn(move, new RotateTo(FAN.seconds, side * FAN.stepDegrees));
      view.runAction(new Sequence(new DelayTime(0.5 + FAN.stepSeconds * step), open));
    }
    // The outermost cards of a fan of nine come to rest at 0.5 + 0.32 + 0.35 = 1.17 seconds, just
    // before the prize appears at 1.25.
    const fall = new MoveBy(0.2, { x: 0, y: -STYLE.prize.fall.y }).easing(easeBackOut());
    this.rewardList.runAction(
      new Sequence(new DelayTime(1.25), new Show(), new Spawn(new FadeIn(0.2), fall)),
    );
  }

  beforeCloseAnimation(next: Next): void {
    const { rewardList, stickers } = this;
    // The back button does not wait for the prize to fall.
    rewardList.stopAllActions();
    // Stopping the actions may have cut off `Show` and `FadeIn`, so their end state is set by
    // hand.
    rewardList.setVisible(true);
    rewardList.setOpacity(255);
    const flights = rewardList.runAction(rewardList.receiveRewardsAction());
    // The first sticker has no offset in the fan, so even halfway through the opening it marks the
    // stack's place. The collection must not be empty.
    const stack = stickers[0]!.getPosition();
    for (const [place, view] of stickers.entries()) {
      const close = new Spawn(
        new MoveTo(FAN.seconds, stack).easing(easeBackIn()),
        new RotateTo(FAN.seconds, 0),
      );
      // An opening move that still runs would pull against the closing one.
      view.stopAllActions();
      // The outer cards go first: step 4 starts at once, the middle one after 0.32 seconds.
      view.runAction(new Sequence(new DelayTime(FAN.stepSeconds * (FAN.steps - stepOf(place))), close));
    }
    this.backdrop.runAction(new FadeOut(0.4));
    vandrel.effects.fire('stickers.window.close', this);
    const leave = new Sequence(
      after(0.95, () => this.windowTitle?.hide()),
      // Not by `hideWindow`: one that is hidden that way does not uncover the book when it closes.
      after(0.3, () => this.setVisible(false)),
    );
    // A spawn lasts as long as its longest part, so `next` waits for the reward flights if they
    // take longer than the 1.25 seconds of `leave`.
    this.runAction(new Sequence(new Spawn(leave, new DelayTime(flights.getDuration())), after(0.01, next)));
  }

  /** Nothing is left to be seen. */
  override closeAnimation(done: Next): void {
    done();
  }
}
