import {
  CallFunc,
  DelayTime,
  easeBackIn,
  FadeOut,
  Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
  type Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Timer } from '../../hud/timers/Timer';
import { disappear } from '../../media/animations/appearing';
import { getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { Reward } from '../../player/rewards/Reward';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { getEnlargement } from '../../scenes/windows/enlargement';
import { wrap } from '../../ui/layout/fitting';
import { type Alignment, findPosition } from '../../ui/layout/placement';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

/** Seen from the middle of the cloud; `top` is where the upper edge lies. */
const STYLE = defineStyles('BonusLevelChest', {
  horizontal: { chest: { x: 10, top: 425 }, timer: { top: 140 } },
  vertical: { chest: { x: 0, top: 150 }, timer: { top: 10 } },
  timer: {
    width: 180,
    height: 60,
    text: { x: { align: 'center', dx: 8 }, y: { align: 'center', dy: 3 } } as const,
  },
});

const DELTA_DELAY_SECONDS = 0.5;
const REMOVE_SECONDS = 0.3;

/** The chest on its cloud beside the board of a bonus level, with the level's clock below it. */
export class BonusLevelChest extends Node {
  readonly chest: Spine;
  readonly timer?: Timer;
  private readonly timerScale: number = 1;

  constructor({ isVertical, timeLeft }: { isVertical: boolean; timeLeft?: number }) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setCascadeOpacityEnabled(true);
    const { jsons } = bundles.bonus_level!;
    const places = isVertical ? STYLE.vertical : STYLE.horizontal;
    const cloud = new Spine(
      isVertical ? jsons.bonus_cloud_vertical_json! : jsons.bonus_cloud_horizontal_json!,
    );
    this.chest = new Spine(
      isVertical ? jsons.bonus_chest_vertical_json! : jsons.bonus_chest_horizontal_json!,
    );
    this.chest.setPosition(places.chest.x, places.chest.top - this.chest.height / 2);
    for (const part of [cloud, this.chest]) {
      part.setAnimation(0, 'animation', true);
      this.addChild(part);
    }
    if (timeLeft !== undefined) {
      this.timer = createTimer(timeLeft);
      this.timerScale = this.timer.scale;
      this.timer.setPosition(0, places.timer.top - STYLE.timer.height / 2);
      this.addChild(this.timer);
    }
    wrap(this);
  }

  open(amount: number): void {
    const { chest } = this;
    chest.setAnimationAndIdleAfter('open', 'animation');
    const showAmount = () => {
      const icon = new Reward('hard', amount).getSmallIcon() as Sprite;
      vandrel.aims.showDelta(amount, chest, { icon, x: chest.width / 2, y: 1.2 * chest.height });
    };
    this.runAction(new Sequence(new DelayTime(DELTA_DELAY_SECONDS), new CallFunc(showAmount)));
  }

  /** At the first of the places where it leaves the menu bar free. */
  show(preferredPositions: readonly Alignment[]): void {
    const menuBar = ComponentUtils.findComponentByName(getRunningScene()!, 'MenuBarComponent');
    const avoidNodes = menuBar ? [(menuBar as { node: Node }).node] : [];
    const place = findPosition(this, { preferredPositions, avoidNodes });
    if (place) this.setPosition(place.x, place.y);
    this.timer?.setScale(this.timerScale * getEnlargement());
    this.setVisible(true);
  }

  hide(): void {
    this.setVisible(false);
  }

  remove(done: () => void): void {
    const shrink = new ScaleTo(REMOVE_SECONDS, 0.5).easing(easeBackIn());
    const leave = new Spawn(new FadeOut(REMOVE_SECONDS), shrink);
    this.timer?.runAction(new FadeOut(REMOVE_SECONDS));
    this.runAction(new Sequence(leave, new CallFunc(done), new RemoveSelf()));
  }
}

function createTimer(timeLeft: number): Timer {
  const { frames } = bundles.bonus_level!;
  const timer: Timer = new Timer(timeLeft, () => timer.runAction(disappear(timer)), {
    timerBg: frames.bonus_timer_bg_png,
    timerIcon: frames.bonus_timer_icon_png,
    timerPosition: STYLE.timer.text,
    showHours: false,
  });
  timer.fitTo(STYLE.timer.width, STYLE.timer.height);
  return timer;
}
