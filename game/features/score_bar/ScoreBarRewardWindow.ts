/*
 * Shows the prize of a won stage and asks whether the player will watch a video for it. The
 * content is built with the prize hidden, and onShow() lets it rise into place. The ways out are
 * accept(), reject() and a close from outside, and isAnswered tells the last from the other two.
 * Nodes travel through the persist store under one key: the beaten opponent's avatar comes in, and
 * on acceptance the prize's picture goes out.
 */
import { easeIn, FadeIn, type FrameHandle, MoveBy, type Node, Spawn, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { rays } from '../../media/animations/skeletons';
import { addBackdrop } from '../../scenes/windows/backdrop';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { AdsLimits } from '../../shop/ads/AdsLimits';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { createBox, fitToBox, HORIZONTAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button, createButtonRow } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { Layout } from '../../ui/widgets/Layout';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { vandrel } from '../../vandrel';
import { clearHandOver, HAND_OVER } from './prizes';

export interface ScoreBarOffer {
  image?: FrameHandle;
  /** Shows the opponent who was beaten. */
  avatar?: boolean;
  /**
   * Called when the video has paid, not when the button is pressed.
   */
  onAccept(): void;
  onReject(): void;
}

/**
 * Centred across, and dy from the chosen line of the content's height. The const assertion keeps
 * the literal types of the alignment.
 */
const at = (align: 'center' | 'bottom', dy: number) =>
  ({ x: { align: 'center' }, y: { align, dy } }) as const;

const STYLE = defineStyles('ScoreBarRewardWindow', {
  width: 700,
  height: 860,
  /** A window's paper behind it, and not only a soft dark ground. */
  bg: false,
  prize: at('center', 115),
  prizeScale: 1.8,
  avatarLabel: at('bottom', 235),
  text: at('bottom', 165),
  buttons: { position: at('bottom', 20), margin: 30 },
  accept: { width: 345, height: 115 },
  reject: { width: 305, height: 115 },
  moveOffset: 50,
});

/** They stand below the paper. */
const ROOM_FOR_BUTTONS = 160;

function createPaper(): Node {
  const paper = createScale9Sprite(bundles.windows!.frames.window_bg_png!, Scale9Rect.TwoPixelXY);
  paper.setContentSize(STYLE.width, STYLE.height - ROOM_FOR_BUTTONS);
  // The paper is 860 - 160 = 700 high and its centre lies at (860 + 160) / 2 = 510, so it covers
  // 160 to 860 and leaves the strip below to the buttons.
  paper.setPosition(STYLE.width / 2, (STYLE.height + ROOM_FOR_BUTTONS) / 2);
  return paper;
}

const RISE_SECONDS = 0.2;

/** Offers the prize of a stage for a video. Exactly one of the two call-backs is called. */
export class ScoreBarRewardWindow extends VandrelWindow<[offer: ScoreBarOffer]> {
  private prize?: Node;
  /**
   * The bare sprite inside prize, kept apart because it is handed over without the rays.
   */
  private picture?: Node;
  private isAnswered = false;

  constructor(private readonly offer: ScoreBarOffer) {
    super(offer);
    // Closed by the game, and not by one of its buttons.
    this.addCleaner(() => {
      // Cleaning up a window that was not closed must not go on with the stage, and after a button
      // the answer is already under way.
      if (!this.closed || this.isAnswered) return;
      const { INTERSTITIAL, INTERSTITIAL_OTHER } = AdsLimits.TYPES;
      const ad = { limit: INTERSTITIAL, placement: INTERSTITIAL_OTHER };
      // onReject is the advert's callback, so the stage goes on after it and not beneath it.
      vandrel.rewardedAdsManager.showInterstitial(ad, offer.onReject);
    });
  }

  override listBundles(): string[] {
    return ['score_bar_window'];
  }

  override onWindowLoaded(): void {
    const content = createBox(STYLE.width, STYLE.height);
    // Skips a missing node, such as the label when no avatar was handed over, and fits wide texts
    // to the content's width.
    const add = (node: Node | undefined, place: ReturnType<typeof at>) => {
      if (!node) return;
      fitToBox(node, { width: STYLE.width });
      content.addChild(node);
      node.setAlignment(place);
    };
    if (STYLE.bg) content.addChild(createPaper());
    else addBackdrop(content);
    this.prize = this.createPrize();
    add(this.prize, STYLE.prize);
    // Takes the avatar out of the store while the window is built, before accept() uses the same
    // key for the picture.
    add(this.offer.avatar ? createLabel() : undefined, STYLE.avatarLabel);
    add(generateOnlyText(Messages.get('ScoreBarReward.offer'), FONTS.WHITE_TEXT), STYLE.text);
    add(this.createButtons(), STYLE.buttons.position);
    super.onWindowLoaded({
      name: 'ScoreBarRewardWindow',
      title: Messages.get('RewardWindow.title'),
      content,
      noBackground: true,
      enlarged: true,
      belowNotices: true,
      closeButton: false,
      notCloseByTouchInShadow: true,
    });
  }

  override onShow(): void {
    super.onShow();
    const { prize } = this;
    // A prize that is already visible has risen before; a second run would start the fade again.
    if (!prize || prize.visible) return;
    prize.setVisible(true);
    prize.setOpacity(0);
    // Starts 50 lower and rises by the same 50, so it ends where the alignment put it.
    prize.y -= STYLE.moveOffset;
    const rise = new MoveBy(RISE_SECONDS, { x: 0, y: STYLE.moveOffset });
    prize.runAction(new Spawn(rise, new FadeIn(RISE_SECONDS)).easing(easeIn(2)));
  }

  override closeAnimation(done: () => void): void {
    // Hidden first, so that the prize takes no part in the closing animation.
    this.prize?.setVisible(false);
    super.closeAnimation(done);
  }

  accept(): void {
    // A second press, or one during closing, must not answer twice.
    if (this.closed) return;
    // Set before close(), because the cleaner would otherwise take this for a close by the game
    // and call onReject as well.
    this.isAnswered = true;
    const { onAccept, onReject } = this.offer;
    // Sent before the window closes, while the picture still exists in it.
    if (this.picture) vandrel.persist.sendNode(this.picture, HAND_OVER);
    this.close();
    // If the video does not pay, the picture has no taker: it is cleared from the store, and the
    // stage goes on as after a refusal.
    vandrel.rewardedAdsManager.playRewarded(AdsLimits.TYPES.SCORE_BAR, onAccept, () => {
      clearHandOver();
      onReject();
    });
  }

  reject(): void {
    if (this.closed) return;
    // Keeps the cleaner from calling onReject a second time and from showing an advert.
    this.isAnswered = true;
    this.offer.onReject();
    this.close();
  }

  private createPrize(): Node {
    const picture = new Sprite(this.offer.image);
    picture.setScale(STYLE.prizeScale);
    const prize = new Layout([picture], { direction: HORIZONTAL });
    // Lets the fade in onShow() reach the picture, as opacity is set on the layout alone.
    prize.setCascadeOpacityEnabled(true);
    prize.setVisible(false);
    rays(prize);
    this.picture = picture;
    return prize;
  }

  private createButtons(): Node {
    const reject = new Button({
      ...STYLE.reject,
      type: BUTTON_STYLE.Images.button_red,
      text: Messages.get('Cancel'),
      onClicked: () => this.reject(),
    });
    const accept = new Button({
      ...STYLE.accept,
      // Blue is the colour of every video.
      type: BUTTON_STYLE.Images.button_blue,
      text: `${Messages.get('Accept')} %%`,
      icons: { '%%': bundles.buttons_inlined_icons!.frames.ad_icon_png! },
      onClicked: () => this.accept(),
    });
    accept.name = 'accept';
    return createButtonRow([reject, accept], STYLE.buttons.margin);
  }
}

function createLabel(): Node | undefined {
  const avatar = vandrel.persist.acceptNode(HAND_OVER);
  if (!avatar) return undefined;
  // A node has one parent, so it leaves the old one before the text takes it in.
  avatar.removeFromParent(false);
  // The avatar hid itself at the end of its fall from the bar.
  avatar.setVisible(true);
  // The @@ marks where the avatar stands in the line, as %% does for the video icon on the button.
  const text = `${Messages.get('ScoreBarReward.avatarLabel')} @@`;
  return new TextWithIcon(text, {
    font: FONTS.REWARDWINDOW_TITLE_TEXT,
    icons: { '@@': avatar },
    iconMaxHeight: 2,
  });
}
