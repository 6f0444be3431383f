import {
  CallFunc,
  easeIn,
  easeOut,
  MoveTo,
  NineSliceSprite,
  Node,
  type Point,
  RemoveSelf,
  Sequence,
  Sprite,
  TEXT_ALIGNMENT_CENTER,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { ErrorWindow } from '../../scenes/windows/ErrorWindow';
import { getEnlargement } from '../../scenes/windows/enlargement';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { getScale9Rect, Scale9Rect } from '../../ui/images';
import { onPressed } from '../../ui/input/pointers';
import { fitToBox, HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { balanceLines } from '../../ui/widgets/fitText';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { ScaledProgressBar } from '../bars/ScaledProgressBar';
import type { Notification, NotificationOptions, NotificationProgress } from './Notification';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    NOTIFICATION_TEXT: FontStyle;
    NOTIFICATION_PROGRESS_FONT: FontStyle;
  }
}

addEntries(FONTS, {
  NOTIFICATION_TEXT: { name: 'nostroke', size: 50, color: COLORS.DARK_TEXT_COLOR },
  NOTIFICATION_PROGRESS_FONT: { ...ON_ANY_GROUND, size: 36 },
});

const STYLE = defineStyles('NotificationView', {
  offsetY: 10,
  /** From the top of an upright scene, where counters and buttons leave no room between them. */
  belowTopArea: 132,
  gapBelow: 14,
  scale: [1, 1, 1],
  // Legible on an upright phone, and beside the counter on a square one.
  mobileScale: [0.72, 0.85, 1],
  text: { height: 150 },
  image: { margin: 20, width: 200, height: 100, maxScale: 1.5 },
  minWidth: 300,
  minHeight: 200,
  maxWidth: 750,
  padding: { x: 50, y: 50 },
  progress: {
    margin: 10,
    width: 350,
    height: 40,
    type: 'blue',
    animation: { x: { align: 'center' }, y: { align: 'center', dy: -2 } } as const,
  },
});

const ZORDER = WindowComponent.WINDOWS_ZORDER + 12;
const TOP_ZORDER = 10000;
/** Share of the scene's width. */
const WIDEST_SHARE = 0.85;
const ARRIVE_SECONDS = 0.2;
const HOLD_SECONDS = 3;
const LEAVE_SECONDS = 0.5;
const LEAVE_EARLY_SECONDS = 0.15;
const PROGRESS_DELAY_SECONDS = 0.5;

/**
 * The banner. Its content fills the lower half; the upper one stays above the edge, behind a notch if there is one.
 * Upright it has no upper half, and comes down to below the coins: many a message speaks of them.
 */
export class NotificationView extends NineSliceSprite {
  /** The model's `current` for as long as this banner is the one that it waits for. */
  readonly ticket: { msg: string };
  readonly content: Node;
  bar?: ScaledProgressBar;
  shown = false;
  alwaysOn = false;
  private nextProgress?: NotificationProgress;
  private isDone = false;

  constructor(
    readonly model: Notification,
    msg: string,
    private readonly options: NotificationOptions,
  ) {
    const frame = bundles.notification!.frames.notification_bg!;
    super(frame, getScale9Rect(frame, Scale9Rect.TwoPixelXY));
    this.ticket = { msg };
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(options.debugInfo || options.onTop ? TOP_ZORDER : ZORDER);
    this.content = this.createContent(msg);
    this.addChild(this.content);
    this.onResize();
    if (!options.noSound) vandrel.effects.fire('ui.notification.show');
    model.onUpdateProgress = this.createListener((amount, total) => this.updateProgress(amount, total));
    // A tester must get to press it, whatever clears the screen meanwhile.
    model.onRemove = options.debugInfo ? EMPTY_FUNCTION : this.createListener(() => this.leaveEarly());
    if (options.debugInfo) this.openErrorWindowOnPress();
  }

  static calcReach(): number {
    const { belowTopArea, gapBelow, image, mobileScale, offsetY, padding } = STYLE;
    const { resolution } = vandrel;
    const scale = forMode(mobileScale);
    if (resolution.isVertical()) return belowTopArea + (image.height + 2 * padding.y) * scale + gapBelow;
    // A window enlarges its gaps together with itself.
    return (offsetY + (image.height + padding.y) * scale + gapBelow) / getEnlargement();
  }

  private createContent(msg: string): Node {
    const { progress, image } = this.options;
    let width = Math.min(WIDEST_SHARE * vandrel.resolution.getSceneSize().width, STYLE.maxWidth);
    let { height } = STYLE.text;
    const bar = progress && this.createBar(progress);
    if (bar) height -= bar.height * bar.scale + STYLE.progress.margin;
    const picture = image instanceof Node ? image : image ? new Sprite(image) : createPenna();
    fitToBox(picture, STYLE.image);
    width -= picture.width * picture.scale + STYLE.image.margin;

    const text = generateOnlyText(msg, FONTS.NOTIFICATION_TEXT);
    text.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    if (text.width > width) text.setDimensions(width, 0);
    text.fitTo(undefined, height);
    balanceLines(text);
    // Only as wide as its lines, or it would stand apart from the picture.
    text.setDimensions(0, 0);
    const body = bar ? new Layout([text, bar], { direction: VERTICAL, margin: STYLE.progress.margin }) : text;
    return new Layout([picture, body], { direction: HORIZONTAL, margin: STYLE.image.margin });
  }

  createBar({ amount, total }: NotificationProgress): ScaledProgressBar {
    const { type, width, height } = STYLE.progress;
    const bar = new ScaledProgressBar({
      type: ScaledProgressBar.Types[type],
      barText: { font: FONTS.NOTIFICATION_PROGRESS_FONT },
      to: total,
    });
    // As a whole, so that its round ends stay round.
    fitToBox(bar, { height });
    bar.barText!.setScale(1 / bar.scale);
    bar.setLength(width / bar.scale);
    bar.setPercentage(amount);
    this.bar = bar;
    return bar;
  }

  private openErrorWindowOnPress(): void {
    this.alwaysOn = true;
    let opened: InstanceType<typeof ErrorWindow> | undefined;
    const open = () => {
      vandrel.effects.fire('ui.button.click');
      opened = new ErrorWindow(this.options);
      return opened;
    };
    // At the press: a click also needs the finger to lift over the banner, which may be on its way out by then.
    onPressed(this, () => {
      const isOpen = opened && !opened.closed;
      if (!isOpen) vandrel.focusManager.showWindow({ focus: 'ErrorWindow', stack: true }, open);
      return true;
    });
  }

  onResize(): void {
    const { content } = this;
    const { resolution } = vandrel;
    const { padding, minWidth, minHeight } = STYLE;
    this.setScale(forMode(connector.info.isMobile ? STYLE.mobileScale : STYLE.scale));
    content.setScale(Math.min(1, (WIDEST_SHARE * resolution.getSceneSize().width) / content.width));
    const height = content.height * content.scale;
    this.setContentSize(
      Math.max(minWidth, content.width * content.scale + 2 * padding.x),
      resolution.isVertical() ? height + 2 * padding.y : Math.max(minHeight, 2 * (height + padding.y)),
    );
    content.setPosition(this.width / 2, padding.y + height / 2);
    this.setPosition(this.shown ? this.getShownPosition() : this.getHidePosition());
    if (this.shown) this.delayAndHide();
  }

  getShownPosition(): Point {
    const { width, height } = vandrel.resolution.getSceneSize();
    const below = STYLE.belowTopArea + (this.height * this.scale) / 2;
    return { x: width / 2, y: height - (vandrel.resolution.isVertical() ? below : STYLE.offsetY) };
  }

  getHidePosition(): Point {
    const { width, height } = vandrel.resolution.getSceneSize();
    const { top } = vandrel.resolution.getSafePadding();
    return { x: width / 2, y: height + top + (this.height * this.scale) / 2 };
  }

  // Coming and going. The waits are no actions, since a resize runs every action to its end.

  show(): void {
    if (this.shown || !this.running) return;
    this.shown = true;
    const onArrived = () => {
      const { newAmount, total } = this.options.progress ?? {};
      this.delayAndHide();
      if (newAmount !== undefined) this.updateProgress(newAmount, total!, PROGRESS_DELAY_SECONDS);
    };
    const move = new MoveTo(ARRIVE_SECONDS, this.getShownPosition()).easing(easeOut(2));
    this.runAction(new Sequence(move, new CallFunc(onArrived)));
  }

  delayAndHide(): void {
    this.unschedule(this.hide);
    this.scheduleOnce(this.hide, HOLD_SECONDS);
  }

  readonly hide = (): void => {
    if (!this.shown || !this.running) return;
    this.shown = false;
    const move = new MoveTo(LEAVE_SECONDS, this.getHidePosition()).easing(easeIn(2));
    this.runAction(new Sequence(move, new CallFunc(() => this.makeWay())));
  };

  /** Something more important comes: nothing waits until it has left. */
  private leaveEarly(): void {
    if (!this.running) {
      this.removeFromParent();
      return;
    }
    // It is leaving already.
    if (!this.shown) return;
    this.shown = false;
    this.stopAllActions();
    this.runAction(new Sequence(new MoveTo(LEAVE_EARLY_SECONDS, this.getHidePosition()), new RemoveSelf()));
  }

  private makeWay(): void {
    const { model } = this;
    this.removeFromParent();
    if (model.current !== this.ticket) return;
    model.reset();
    model.processQueue();
  }

  // The bar

  updateProgress(amount: number, total: number, delaySeconds = 0): void {
    if (!this.bar || !this.shown) return;
    // This is newer than the progress that the banner came with.
    this.options.progress = undefined;
    this.nextProgress = { amount, total };
    this.delayAndHide();
    this.unschedule(this.moveBar);
    if (delaySeconds) this.scheduleOnce(this.moveBar, delaySeconds);
    else this.moveBar();
  }

  private readonly moveBar = (): void => {
    const bar = this.bar!;
    const { amount, total } = this.nextProgress!;
    const wasDone = this.isDone;
    this.isDone = amount >= total;
    this.delayAndHide();
    bar.setGoal(total);
    bar.setPercentage(amount, { animated: true });
    bar.updateBarText(this.isDone ? Messages.get('done') : '%from%/%to%');
    if (this.isDone && !wasDone) this.celebrate(bar);
  };

  private celebrate(bar: Node): void {
    vandrel.effects.fire('ui.notification.task.done');
    const flash = new Spine(bundles.notification!.jsons.bar_flash_json!);
    flash.setAnimation(0, 'animation');
    flash.setCompleteListenerRemove();
    bar.addChild(flash, 2);
    flash.setAlignment(STYLE.progress.animation);
  }
}

/** As in her speech boxes: who brings no picture lets her speak. */
function createPenna(): Node {
  const roundWindow = new Sprite(bundles.dialogues_minimal!.frames.round_window_png);
  const bust = new Spine(bundles.person_minimal_hero!.jsons.hero_minimal_json!);
  bust.setAnimationAndIdleAfter('talk_minimal', 'idle');
  roundWindow.addChild(bust);
  bust.setAlignment(CENTER);
  return roundWindow;
}
