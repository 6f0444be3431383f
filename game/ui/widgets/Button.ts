import {
  CallFunc,
  type Color,
  DelayTime,
  easeOut,
  MoveBy,
  type NineSliceSprite,
  type Node,
  Sequence,
} from '#engine';
import { getMovingNode } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { vandrel } from '../../vandrel';
import { updateScale9Sprite } from '../images';
import { PointerHandler } from '../input/PointerHandler';
import type { PointerTouch } from '../input/PointerTouch';
import { applyHover, onClick } from '../input/pointers';
import { HORIZONTAL } from '../layout/fitting';
import { BaseScale, MaxInteractiveScale } from '../styles/scales';
import { ButtonFace, type ButtonFaceSettings } from './ButtonFace';
import { BUTTON_STYLE, type ButtonSkin } from './buttonStyles';
import { matchFontSizes } from './fitText';
import { LabelTTF } from './LabelTTF';
import { Layout } from './Layout';
import { setOffLook } from './offLook';
import { TextWithIcon } from './TextWithIcon';
import { Tooltip } from './Tooltip';

export interface ButtonSettings extends ButtonFaceSettings {
  onClicked?: () => void;
  /** Any value but undefined makes a click sound. */
  click_effect?: unknown;
  filter?: (touch?: PointerTouch) => boolean;
  hint?: string;
  onDisableHint?: string;
  hintLocation?: number;
  onMouseOver?: () => void;
  onMouseOut?: () => void;
  selectOnClick?: boolean;
  mark?: boolean;
  disabled?: boolean;
}

/** Content that knows itself how to look while the button is off. */
interface Switchable extends Node {
  disable(textColor?: Color): void;
  enable(): void;
}

const HINT_DELAY_SECONDS = 1;
const SINK_SECONDS = 0.08;
const SINK_ACTION_TAG = 3;

/** What every window, scene and control is pressed by. It is *active* while it is bright and not disabled. */
export class Button extends ButtonFace {
  static HINT_ACTION_TAG = 2;
  static TEXT_REGULAR = 'regular';
  static TEXT_EMPHASIS = 'emphasis';

  declare settings: ButtonSettings;
  bright = true;
  disabled = false;
  selected = false;
  mark?: Node;
  hint?: Node;
  hoverHandler: PointerHandler;
  clickHandler: PointerHandler;
  private isSunk = false;
  /** The content that looks as if it were off. */
  private offContent?: Node;

  constructor(settings: ButtonSettings) {
    super(settings);
    const { filter } = settings;
    this.hoverHandler = applyHover(this, {
      filter,
      interactiveScale: false,
      onMouseOver: () => this.onMouseOver(),
      onMouseOut: () => this.onMouseOut(),
    });
    this.clickHandler = onClick(this, () => this.action(), {
      filter,
      interactiveScale: false,
      onStatePressed: () => this.onStatePressed(),
      onStateReleased: () => this.onStateReleased(),
    });
    if (settings.onDisableHint) this.explainToFingers(settings.onDisableHint);
    if (settings.mark) this.setAttention(true);
    if (settings.disabled) this.disable();
  }

  isActive(): boolean {
    return this.bright && !this.disabled;
  }

  // Looks

  setString(text: string | number): void {
    this.replaceText(this.content, text);
    this.applyContentLook();
  }

  setStringOff(text: string | number): void {
    this.replaceText(this.contentOff, text);
    this.applyContentLook();
  }

  setTextVariant(variant: string): void {
    const { content } = this;
    if (!(content instanceof LabelTTF) && !(content instanceof TextWithIcon)) return;
    this.font = this.workFont(variant);
    content.setFont(this.font);
    // A label fits again only when it is given a text.
    if (content instanceof LabelTTF) content.setString(content.getString());
  }

  setType(type?: ButtonSkin | null): void {
    this.settings.type = type?.button_png ? type : BUTTON_STYLE.Images.button_green;
    this._innerUpdateBgContent();
  }

  /** Not bright, a button looks inactive and still clicks. */
  setBright(on: boolean): void {
    this.bright = on;
    this._innerUpdateBgContent();
  }

  disable(): void {
    if (this.disabled) return;
    this.onMouseOut();
    this.setMarkVisible(false);
    this.disabled = true;
    this.clickHandler.setEnabled(false);
    // A finger may still be on it.
    this._updateScale();
    this._innerUpdateBgContent();
    this.applyContentLook();
  }

  enable(): void {
    if (!this.disabled) return;
    this.disabled = false;
    this.setMarkVisible(true);
    this.clickHandler.setEnabled(true);
    this._innerUpdateBgContent();
    this.applyContentLook();
  }

  setAttention(on: boolean): void {
    if (!on) {
      this.mark?.removeFromParent();
      this.mark = undefined;
    } else if (!this.mark) {
      const mark = new vandrel.Attention();
      mark.setScale(this.skin.SKIP_RESOLUTION?.markScale ?? 1);
      mark.setAlignment(this.skin.mark ?? BUTTON_STYLE.mark);
      this.addChild(mark);
      this.mark = mark;
    }
  }

  setMarkVisible(visible: boolean): void {
    this.mark?.setVisible(visible);
  }

  showHint(text: string): void {
    const wait = new Sequence(new DelayTime(HINT_DELAY_SECONDS), new CallFunc(() => this.createHint(text)));
    wait.setTag(Button.HINT_ACTION_TAG);
    this.runAction(wait);
  }

  hideHint(): void {
    this.stopActionByTag(Button.HINT_ACTION_TAG);
    this.hint?.removeFromParent();
    this.hint = undefined;
  }

  showAlert(): void {
    const spine = this.spine;
    if (!this.disabled && spine?.hasAnimation('alert')) spine.addAnimation(0, 'alert', false);
  }

  // The pointer

  action(): void {
    if (this.disabled) return;
    for (let node = this.parent; node; node = node.parent) if (!node.visible) return;
    const { click_effect, onClicked, selectOnClick } = this.settings;
    if (click_effect !== undefined) vandrel.effects.fire('ui.button.click', this);
    vandrel.effects.fire('ui.button.haptic', this);
    onClicked?.();
    if (!selectOnClick) return;
    this.selected = !this.selected;
    this._innerUpdateBgContent();
  }

  onStatePressed(): void {
    if (this.disabled) return;
    this._updateScale();
    this._innerUpdateBgContent();
  }

  onStateReleased(): void {
    this.onStatePressed();
  }

  onMouseOver(): void {
    const { onDisableHint, onMouseOver, hint } = this.settings;
    if (this.disabled) {
      if (onDisableHint) this.showHint(onDisableHint);
    } else if (onMouseOver) {
      onMouseOver();
    } else {
      this._updateScale();
      this._innerUpdateBgContent();
      if (hint) this.showHint(hint);
    }
  }

  onMouseOut(): void {
    const { onDisableHint, onMouseOut, hint } = this.settings;
    if (this.disabled) {
      if (onDisableHint) this.hideHint();
    } else if (onMouseOut) {
      onMouseOut();
    } else {
      this._updateScale();
      this._innerUpdateBgContent();
      if (hint) this.hideHint();
    }
  }

  /** Pressed or under the mouse, it is a little bigger than at rest. */
  _updateScale(): void {
    const { x, y } = BaseScale(this);
    const isTouched = !this.disabled && (this.isPressed() || PointerHandler.getState(this, 'hovered'));
    const factor = isTouched ? MaxInteractiveScale(this) : 1;
    this.setScale(x * factor, y * factor);
  }

  /** The picture for the present state, and the content that belongs to it. */
  _innerUpdateBgContent(): void {
    const isPressed = this.isPressed();
    const isActive = this.isActive();
    const { spine } = this;
    if (spine) {
      const names = [isPressed && 'idle_on', !isActive && 'idle_off'];
      const name = names.find((candidate) => candidate && spine.hasAnimation(candidate)) || 'idle';
      spine.setAnimation(0, name, true);
      return;
    }
    if (this.background) {
      const { button_png, button_on_png, button_off_png } = this.skin;
      const idle = isActive ? button_png : (button_off_png ?? button_png);
      const isDown = isPressed || this.selected;
      const frame = isDown ? (button_on_png ?? idle) : idle;
      updateScale9Sprite(this.background as NineSliceSprite, frame!, this.scale9Kind);
      this.sink(isDown);
    }
    if (!this.content || !this.contentOff) return;
    this.content.setVisible(isActive);
    this.contentOff.setVisible(!isActive);
  }

  private isPressed(): boolean {
    return !this.disabled && PointerHandler.getState(this, 'pressed');
  }

  private get spine(): Spine | undefined {
    return this.background instanceof Spine ? this.background : undefined;
  }

  /** A content that never was off keeps its own look. */
  private applyContentLook(): void {
    const former = this.offContent;
    this.offContent = this.disabled ? (this.contentOff ?? this.content) : undefined;
    if (former && former !== this.offContent) {
      if (isSwitchable(former)) former.enable();
      else setOffLook(former, false);
    }
    if (!this.offContent) return;
    const { button_png, button_off_png } = this.skin;
    // On a picture that keeps its colour, texts turn grey like all else.
    const textColor = button_off_png && button_off_png !== button_png ? BUTTON_STYLE.textOffColor : undefined;
    if (isSwitchable(this.offContent)) this.offContent.disable(textColor);
    else setOffLook(this.offContent, true, textColor);
  }

  /** They cannot hover, so a tap on the disabled button asks why. */
  private explainToFingers(text: string): void {
    const options = { text, size: BUTTON_STYLE.tooltipSize, location: this.settings.hintLocation };
    onClick(this, () => vandrel.tooltipManager.onClick(this, options), {
      interactiveScale: false,
      effect: 'ui.button.click',
      filter: () => this.disabled,
    });
  }

  private createHint(text: string): void {
    if (!this.isDisplayed() || this.hint?.parent) return;
    const layer = getMovingNode(this);
    if (!layer) return;
    const { hintLocation: location } = this.settings;
    this.hint = new Tooltip(this.background ?? this, { text, size: BUTTON_STYLE.tooltipSize, location });
    layer.addChild(this.hint);
  }

  protected override placeContents(): void {
    super.placeContents();
    for (const content of [this.content, this.contentOff]) {
      if (!content) continue;
      content.stopActionByTag(SINK_ACTION_TAG);
      if (this.isSunk) content.y -= this.sinkWay();
    }
  }

  /** The pressed picture's face lies lower, on its lip: the content goes down with it. */
  private sink(on: boolean): void {
    if (on === this.isSunk) return;
    this.isSunk = on;
    const way = this.sinkWay();
    for (const content of [this.content, this.contentOff]) {
      if (!content) continue;
      // A tap can be shorter than the way down: it is finished before the way up begins.
      const running = content.getActionByTag(SINK_ACTION_TAG);
      if (running) content.stopAction(running, true);
      // The window has closed under the finger: nothing moves there any more.
      if (content.stopListeners) {
        content.y += on ? -way : way;
        continue;
      }
      const move = new MoveBy(SINK_SECONDS, 0, on ? -way : way).easing(easeOut(2));
      move.setTag(SINK_ACTION_TAG);
      content.runAction(move);
    }
  }

  private sinkWay(): number {
    return this.shareOfPicture(BUTTON_STYLE.SKIP_RESOLUTION.sink);
  }
}

function isSwitchable(node: Node): node is Switchable {
  return typeof (node as Partial<Switchable>).disable === 'function';
}

/** Of neighbours of one height: a small round button keeps its own. */
export function matchLabels(buttons: readonly Button[]): void {
  const height = buttons[0]?.height;
  const contents = buttons.filter((button) => button.height === height).map(({ content }) => content);
  matchFontSizes(
    contents.filter((content) => content instanceof LabelTTF || content instanceof TextWithIcon),
  );
}

/** Two or three answers side by side, where a window has no row of its own for them. */
export function createButtonRow(buttons: readonly (Button | undefined)[], margin: number): Layout {
  matchLabels(buttons.filter((button) => button !== undefined));
  return new Layout(buttons, { direction: HORIZONTAL, margin });
}
