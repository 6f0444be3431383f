import {
  type Action,
  FadeIn,
  FadeOut,
  type FrameHandle,
  type Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  type Size,
  Spawn,
  type Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { countTo } from '../../media/animations/countTo';
import { collectPulse, pulse } from '../../media/animations/moves';
import { Spine } from '../../media/Spine';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveOptions } from '../../scenes/prefabs/references';
import type { FingerView } from '../../tutorials';
import { fitToBox } from '../../ui/layout/fitting';
import { FONTS, findFont } from '../../ui/styles/fonts';
import type { TextNode } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import { type SceneDecor, SceneDecors } from '../skins/SceneDecors';
import { hideTapHint, showTapHint } from '../tapHint';
import type { MenuBarTextView } from './MenuBarTextView';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    menuBarItem: SceneDecor;
  }
}

interface Settings {
  /** The colour is a skin of the sparks; the place is counted from the icon. */
  sparks: { color: string; x: number; y: number };
  deltaDy: number;
  timerFont: string;
  amountPulseScale: number;
  stickerPulseScale: number;
}

const PLUS_SECONDS = 0.2;
const STICKER_SECONDS = { fade: 0.6, pulse: 0.2 };

/** How a counter moves. */
export class MenuBarItemBehavior extends ScriptComponent<Record<keyof Settings, unknown>> {
  declare settings: Settings;
  countAction?: Action;
  finger?: FingerView;

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
  }

  decorate(node: Node, name: string): void {
    SceneDecors.add(node, vandrel.skins.getSlot('menuBarItem', { name }));
  }

  setIcon(icon: Sprite, frame: FrameHandle): void {
    icon.setSpriteFrame(frame);
  }

  animateIcon(icon: Node, count: number, withSparks: boolean): void {
    collectPulse(icon, count);
    if (!withSparks) return;
    const { color, x, y } = this.settings.sparks;
    const sparks = new Spine(bundles.animations_library!.jsons.sparks_json!);
    sparks.setSkin(color);
    sparks.setAnimation(0, count > 1 ? 'multiple' : 'single');
    sparks.setCompleteListenerRemove();
    sparks.setPosition(icon.x + x, icon.y + y);
    this.node.addChild(sparks);
  }

  countAmount(text: MenuBarTextView, target: number, duration: number): void {
    this.stopCount(text);
    const swell = pulse(text, { duration, scaleRate: this.settings.amountPulseScale });
    this.countAction = text.runAction(new Spawn(countTo(text, target, { duration }), swell));
  }

  stopCount(text: MenuBarTextView): void {
    if (this.countAction && !this.countAction.isDone()) text.stopAction(this.countAction);
    this.countAction = undefined;
    text.setScale(text.baseScale);
  }

  showDelta(delta: number | string, x: number): void {
    const font = FONTS.MENUBAR_TEXT_DELTA;
    vandrel.aims.showDelta(delta, this.node, { x, y: this.settings.deltaDy, font });
  }

  togglePlusButton(button: Node, visible: boolean, silent: boolean): void {
    const scale = visible ? (button.baseScale ?? 1) : 0;
    button.stopAllActions();
    if (silent) button.setScale(scale);
    else button.runAction(new ScaleTo(PLUS_SECONDS, scale));
  }

  setTimerText(label: TextNode, text: string, size: Size): void {
    label.setString(text);
    label.setFont(findFont(this.settings.timerFont)!);
    label.setScale(1);
    fitToBox(label, size);
  }

  showSticker(sticker: Node): void {
    sticker.setOpacity(0);
    sticker.runAction(new FadeIn(STICKER_SECONDS.fade));
  }

  hideSticker(sticker: Node): void {
    sticker.stopAllActions();
    sticker.runAction(new Sequence(new FadeOut(STICKER_SECONDS.fade), new RemoveSelf()));
  }

  pulseSticker(sticker: Node, amount: Node): void {
    const { pulse: seconds } = STICKER_SECONDS;
    for (const node of [sticker, amount]) {
      const scale = node.baseScale ?? 1;
      const swell = new ScaleTo(seconds, scale * this.settings.stickerPulseScale);
      node.runAction(new Sequence(swell, new ScaleTo(seconds, scale)));
    }
  }

  showFinger(): void {
    showTapHint(this, this.node);
  }

  hideFinger(): void {
    hideTapHint(this);
  }
}
