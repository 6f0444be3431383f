import {
  type Action,
  CallFunc,
  DelayTime,
  easeSineIn,
  easeSineInOut,
  easeSineOut,
  MoveBy,
  Node,
  type Point,
  RepeatForever,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Spine } from '../../media/Spine';
import { applyHover, onClick } from '../../ui/input/pointers';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('FlyingAdView', {
  width: 200,
  height: 200,
  /** Units a second. */
  speed: 80,
  xBorderOffset: 300,
  mobile: { scale: 0.8, xBorderOffset: 160 },
  /** From the top of a level to its lane, by layout. It flies along the score bar, where it hides no cell or letter. */
  lane: [190, 190, 105],
  // The ends of its way up and down an upright map.
  yOffsetTop: 150,
  yOffsetBottom: 500,
  /** How far it bobs across its way. */
  animation: { dx: 200, dy: 60 },
});

const ZORDER = 16;
const WAVE_SECONDS = 7;
const SOUND_PAUSE_SECONDS = 3.8;

/** The kite that flies to and fro with its offer. */
export class FlyingAdView extends Node {
  private readonly flyingAd = vandrel.flyingAd!;
  private readonly kite = new Spine(bundles.flying_ad!.jsons.flying_ad_json!);
  private flight?: Action;

  constructor() {
    super();
    const { flyingAd, kite } = this;
    this.name = 'flyingAd';
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.width, STYLE.height);
    this.setLocalZOrder(ZORDER);
    this.setVisible(false);
    kite.setPosition(this.width / 2, this.height / 2);
    this.addChild(kite);
    this.x = vandrel.resolution.getSceneSize().width / 2;
    this.fitLayout();
    const filter = () => this.isClickAvailable();
    applyHover(this, {
      filter,
      onMouseOver: () => this.wear('hover'),
      onMouseOut: () => this.wear('normal'),
    });
    onClick(this, () => flyingAd.onClick(), { filter });
    if (flyingAd.enabled) this.enable();
    for (const event of ['enable', 'disable', 'disappear', 'changeType'] as const) {
      flyingAd.on(event, () => this[event](), this);
    }
    flyingAd.on('toggle', (visible) => this.toggle(visible), this);
  }

  isClickAvailable(): boolean {
    return this.visible && this.flyingAd.isClickAvailable();
  }

  onResize(): void {
    this.fitLayout();
    if (this.flyingAd.enabled) this.runMoveAnimation();
  }

  changeType(): void {
    this.wear('normal');
  }

  toggle(visible: boolean): void {
    if (visible === this.visible) return;
    this.setVisible(visible);
    this.kite.stopAllActions();
    if (!visible) return;
    const flutter = vandrel.effects.fireAction('flying_ad.fly');
    this.kite.runAction(new RepeatForever(new Sequence(flutter, new DelayTime(SOUND_PAUSE_SECONDS))));
  }

  enable(): void {
    this.kite.setCompleteListener();
    this.fitLayout();
    this.toggle(!vandrel.focusManager.isFocused());
    this.kite.setAnimationAndIdleAfter('appearance', 'idle');
    this.runMoveAnimation();
    vandrel.effects.fire('flying_ad.show', this);
  }

  disable(): void {
    this.stopFlight();
    this.toggle(false);
  }

  disappear(): void {
    this.stopFlight();
    this.kite.setAnimation(0, 'application', false);
    this.kite.setCompleteListener(() => this.toggle(false));
  }

  /** One leg of the way, at whose end it turns round. */
  runMoveAnimation(direction: 1 | -1 = 1): void {
    this.stopFlight();
    const { end, swing } = this.planLeg(direction);
    const way = { x: end.x - this.x, y: end.y - this.y };
    const seconds = Math.hypot(way.x, way.y) / STYLE.speed;
    const waves = Math.round(seconds / WAVE_SECONDS);
    const bobbing = Array.from({ length: waves }, () => createWave(seconds / waves, swing));
    const move = new MoveBy(seconds, way);
    const turn = new CallFunc(() => this.runMoveAnimation(direction > 0 ? -1 : 1));
    this.flight = this.runAction(new Sequence(waves ? new Spawn(move, new Sequence(bobbing)) : move, turn));
  }

  private planLeg(direction: 1 | -1): { end: Point; swing: Point } {
    const { resolution, environment } = vandrel;
    const { width, height } = resolution.getSceneSize();
    if (resolution.isVertical() && environment.isMainScene()) {
      const y = direction > 0 ? height - STYLE.yOffsetTop : STYLE.yOffsetBottom;
      return { end: { x: width / 2, y }, swing: { x: STYLE.animation.dx, y: 0 } };
    }
    const border = (resolution.isVertical() ? STYLE.mobile : STYLE).xBorderOffset;
    return {
      end: { x: direction > 0 ? width - border : border, y: this.y },
      swing: { x: 0, y: STYLE.animation.dy },
    };
  }

  private stopFlight(): void {
    if (this.flight) this.stopAction(this.flight);
    this.flight = undefined;
  }

  private fitLayout(): void {
    const { resolution } = vandrel;
    const { width, height } = resolution.getSceneSize();
    this.baseScale = resolution.isVertical() ? STYLE.mobile.scale : 1;
    this.setScale(this.baseScale);
    this.setPosition(Math.min(this.x, width), height - forMode(STYLE.lane));
  }

  private wear(look: 'normal' | 'hover'): void {
    const skin = this.flyingAd.getSkin();
    if (skin) this.kite.setSkin(`${skin}_${look}`);
  }
}

function createWave(seconds: number, { x, y }: Point): Action {
  const half = { x: x / 2, y: y / 2 };
  return new Sequence(
    new MoveBy(seconds / 4, half).easing(easeSineOut()),
    new MoveBy(seconds / 2, { x: -x, y: -y }).easing(easeSineInOut()),
    new MoveBy(seconds / 4, half).easing(easeSineIn()),
  );
}
