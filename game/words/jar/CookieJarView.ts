import {
  BezierTo,
  CallFunc,
  DelayTime,
  easeSineInOut,
  Hide,
  Node,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { wait } from '../../core/callbacks';
import type { TargetNode } from '../../hud/aims/Aims';
import { ComponentMap } from '../../media/ComponentMap';
import { getMovingNode, getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { WideMode } from '../../media/WideMode';
import { bringNear } from '../../scenes/windows/bringNear';
import { Forces } from '../../tutorials';
import { applyHover, onClick } from '../../ui/input/pointers';
import { defineStyles } from '../../ui/styles/styles';
import { HidingComponent } from '../../ui/widgets/HidingComponent';
import { levels, vandrel } from '../../vandrel';
import type { CurrentView } from '../wheel/CurrentView';
import { CookieJar } from './CookieJar';
import type { Extra } from './Extra';
import { ExtraWindow } from './ExtraWindow';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    cookieJar: true;
    cookieJarTooltip: true;
  }
}

const STYLE = defineStyles('CookieJarView', {
  /** In the upright layout. */
  scale: 0.6,
  /** On a narrower screen it shrinks, and so keeps clear of the wheel. */
  fullWidth: 750,
  position: { x: { align: 'left', dx: 10 }, y: { align: 'bottom', dy: 15 } } as const,
  /** How far above the jar's middle its mouth is, as a share of its height. */
  SKIP_RESOLUTION: { mouth: 0.3 },
  /** How high the letters are thrown. */
  bezier: { y: 200 },
  tooltipSize: { width: 200, height: 80 },
  mobileTooltipSize: { width: 150, height: 60 },
});

const CONTROL = 'cookieJar';
const TOOLTIP_CONTROL = 'cookieJarTooltip';
const FLIGHT_SECONDS = 0.8;
const FIRST_SECONDS = 0.1;
const NEXT_SECONDS = 0.07;
const COOKIE_ZORDER = 100;
const FILLING_TRACK = 1;

/** Stands in the corner and takes in the letters of every new extra word. */
export class CookieJarView extends Spine {
  private holder?: Node;

  constructor(
    private readonly extra: Extra,
    scene: Node,
    private readonly currentView?: CurrentView,
  ) {
    super(bundles.cookiejar!.jsons.extra_container_json!);
    this.name = CONTROL;
    this.avoidNode = 'CookieJarView';
    scene.addChild(this);
    applyHover(this);
    onClick(this, () => this.onClick());
    this.setAnimation(0, 'idle', true);
    this.showCookies();
    this.onResize();
    this.setAlignment(STYLE.position);
    const jar = levels.cookieJar;
    if (jar.visible) this.makeControl();
    else this.setVisible(false);
    vandrel.aims.registerTarget('cookie', this as TargetNode, { controls: [CONTROL] });
    jar.onCookieListener = this.createListener(() => this.addCookie());
    jar.onFullListener = this.createListener(() => this.openWindow());
    jar.onBecomeVisible = this.createListener(() => this.makeControl());
    jar.onFoundListener = this.createListener((word: string) => this.runTooltip(word));
  }

  onResize(): void {
    const { resolution } = vandrel;
    const room = Math.min(1, resolution.getSceneSize().width / STYLE.fullWidth);
    this.baseScale = resolution.mode === WideMode.VERTICAL ? STYLE.scale * room : 1;
    this.setScale(this.baseScale);
  }

  /** One for each word that the jar has not paid for yet. */
  private showCookies(): void {
    const count = Math.min(levels.cookieJar.getCounterValue(), CookieJar.calcCookiesToReward());
    this.setAnimation(FILLING_TRACK, `holds_${count}`, true);
    if (count >= CookieJar.calcCookiesToReward() - 1) bringNear(['extra_window']);
  }

  /** From now on it comes and goes with the focus. */
  makeControl(): void {
    if (this.holder) return;
    const scene = this.parent!;
    this.holder = new Node();
    scene.addChild(this.holder, this.getLocalZOrder());
    this.replaceParent(this.holder);
    ComponentMap.attach(this.holder, new HidingComponent({ control: CONTROL }));
  }

  onClick(): void {
    if (vandrel.forces.isRunningForce(Forces.COOKIEJAR)) vandrel.forces.closeRunningForce();
    this.openWindow();
  }

  private openWindow(): void {
    vandrel.focusManager.showWindow({ focus: 'ExtraWindow' }, () => {
      const window = new ExtraWindow(this.extra);
      // A full jar is emptied when its window closes.
      window.addCleaner(this.createListener(() => this.showCookies()));
      return window;
    });
  }

  // A new word

  addCookie(): void {
    vandrel.aims.showTarget(this as TargetNode);
    const letters = [...(this.currentView?.letters ?? [])].reverse();
    if (!letters.length) {
      this.throwCookie();
      return;
    }
    const onLanded = wait(letters.length, () => this.showForce())!;
    for (const [index, letter] of letters.entries()) {
      if (!letter.running) {
        onLanded();
        continue;
      }
      letter.stopAllActions();
      // A quick word is finished before its last letter has appeared.
      letter.setScale(letter.baseScale);
      letter.setOpacity(255);
      letter.replaceParentSamePlace(getMovingNode(letter)!, { keepScale: true });
      this.runCookieAnimation(letter, NEXT_SECONDS * index, onLanded);
    }
  }

  /** For a word that nobody sees. */
  private throwCookie(): void {
    const scene = getRunningScene()!;
    const cookie = new Spine(bundles.cookiejar!.jsons.cookie_json!);
    cookie.setAnimation(0, 'idle');
    cookie.setPosition(scene.width / 2, scene.height / 2);
    scene.addChild(cookie, COOKIE_ZORDER);
    this.runCookieAnimation(cookie, 0, () => this.showForce());
  }

  /** Where the letters go in. The jar itself may still be on its way into view. */
  private findMouth(layer: Node): Point {
    const { holder } = this;
    const rise = STYLE.SKIP_RESOLUTION.mouth * this.height * this.baseScale!;
    return layer.convertToNodeSpace(
      holder!.parent!.convertToWorldSpace({ x: holder!.x, y: holder!.y + rise }),
    );
  }

  private runCookieAnimation(node: Node, delay: number, onLanded: () => void): void {
    const start = node.getPosition();
    const end = this.findMouth(node.parent!);
    const bend = { x: (start.x + 2 * end.x) / 3, y: (start.y + 2 * end.y) / 3 + STYLE.bezier.y };
    const open = () => {
      if (node instanceof Spine && node.hasAnimation('jump')) node.setAnimation(0, 'jump');
      this.setAnimationAndIdleAfter('collect', 'idle');
    };
    const land = () => {
      vandrel.effects.fire('board.cookiejar.collect');
      this.showCookies();
      onLanded();
    };
    node.runAction(
      new Sequence(
        new DelayTime(FIRST_SECONDS + delay),
        new CallFunc(open),
        new Spawn(
          new BezierTo(FLIGHT_SECONDS, [start, bend, end]).easing(easeSineInOut()),
          new ScaleTo(FLIGHT_SECONDS, 0.5 * node.scaleX, 0.5 * node.scaleY).easing(easeSineInOut()),
        ),
        new Hide(),
        new CallFunc(land),
        new DelayTime(0.5),
        new CallFunc(() => levels.cookieJar.isRewardReceived()),
        new RemoveSelf(false),
      ),
    );
  }

  /** Once for each player: what the jar is for. */
  private showForce(): void {
    const { forces, focusManager, notification, timeouts, tooltipManager } = vandrel;
    if (!forces.isAvailable(this, Forces.COOKIEJAR)) return;
    const clearScreen = (next: () => void) => {
      notification.clear();
      timeouts.setTimeout(next, 250);
    };
    const explain = (next: () => void) => {
      const { active } = tooltipManager;
      const nodes = active ? [active] : [];
      forces.create(this, Forces.COOKIEJAR, { importantNodes: nodes, highlights: nodes });
      forces.onceForceClosed = next;
    };
    focusManager.displayWhenFreeFocus({
      focus: 'CookiejarForce',
      control: [CONTROL, TOOLTIP_CONTROL],
      actions: [clearScreen, explain],
    });
  }

  // A word that was found before

  private runTooltip(word: string): void {
    const { tooltipManager } = vandrel;
    const text = word.toUpperCase();
    const { active } = tooltipManager;
    if (active?.target === this && !active.isClosing) {
      active.text!.setString(text);
      return;
    }
    const size = connector.info.isMobile ? STYLE.mobileTooltipSize : STYLE.tooltipSize;
    tooltipManager.onClick(this, { text, size, control: TOOLTIP_CONTROL, forceShow: true, duration: 2 });
  }
}
