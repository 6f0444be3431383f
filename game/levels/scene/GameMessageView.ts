import {
  DelayTime,
  easeBackIn,
  easeBackOut,
  FadeOut,
  MoveTo,
  Node,
  type PlaceRule,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { CENTER } from '../../scenes/components/alignments';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { HORIZONTAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    GAME_MESSAGE_TEXT: FontStyle;
  }
}

addEntries(FONTS, { GAME_MESSAGE_TEXT: { size: 86, color: COLORS.COLOR_WINDOW_TEXT, fnt: true } });

const STYLE = defineStyles('GameMessageView', {
  showAnimation: 'fromTop' as 'fromTop' | 'fromCenter',
  pattern: { ...CENTER } as PlaceRule,
  fg: { ...CENTER } as PlaceRule,
  content: { ...CENTER } as PlaceRule,
});

const ZORDER = 17;
/** Shares of the scene's width. */
const WIDTH = { banner: 1.2, text: 0.9 };
const MOVE_SECONDS = 0.3;
const STAY_SECONDS = 0.8;
const POP = { flatScale: 0.6, staySeconds: 0.5 };

const frame = (key: string) => bundles.gamemessage?.frames[key];

/** A banner that falls across the level, stops for a moment so that one can read it, and falls on. */
export class GameMessageView extends Node {
  private readonly background: Node;
  private readonly foreground?: Node;
  private readonly content: Node;
  private pattern?: Node;

  constructor(message: string, options: { content?: Node; font?: FontStyle } = {}) {
    super();
    const background = frame('gamemessage_bg_png');
    const foreground = frame('gamemessage_fg_png');
    this.background = background ? createScale9Sprite(background, Scale9Rect.TwoPixelXY) : new Node();
    this.background.setAnchorPoint(0.5, 0.5);
    this.addChild(this.background);
    if (foreground) {
      this.foreground = createScale9Sprite(foreground, Scale9Rect.TwoPixelXY);
      this.background.addChild(this.foreground, 1);
    }
    this.content = options.content ?? GameMessageView.createText(message, options);
    this.background.addChild(this.content, 2);
    this.setLocalZOrder(ZORDER);
    this.onResize();
    this.show();
  }

  /** A key of the dictionaries, or the text itself. */
  static createText(
    message: string,
    { font = FONTS.GAME_MESSAGE_TEXT! }: { font?: FontStyle } = {},
  ): LabelTTF {
    const text = Messages.has(message) ? Messages.get(message) : message;
    const label = generateOnlyText(text.toUpperCase(), font);
    label.fitTo(WIDTH.text * vandrel.resolution.getSceneSize().width);
    return label;
  }

  onResize(): void {
    const { background, foreground, content } = this;
    const { width } = vandrel.resolution.getSceneSize();
    background.setContentSize(WIDTH.banner * width, background.height);
    foreground?.setContentSize(background.width, foreground.height);
    foreground?.setAlignment(STYLE.fg);
    content.setAlignment(STYLE.content);
    this.createPatternLayer(width);
  }

  private createPatternLayer(width: number): void {
    const picture = frame('gamemessage_pattern_png');
    if (!picture) return;
    this.pattern?.removeFromParent();
    const first = new Sprite(picture);
    const others = Array.from({ length: Math.ceil(width / first.width) + 1 }, () => new Sprite(picture));
    this.pattern = new Layout([first, ...others], { direction: HORIZONTAL });
    this.background.addChild(this.pattern, 0);
    this.pattern.setAlignment(STYLE.pattern);
  }

  private show(): void {
    vandrel.effects.fire('ui.gamemessage.show', this);
    const motion = STYLE.showAnimation === 'fromTop' ? this.showFromTop() : this.showFromCenter();
    this.runAction(new Sequence(new DelayTime(motion.getDuration()), new RemoveSelf()));
    this.background.runAction(motion);
  }

  private showFromCenter(): Sequence {
    const { background } = this;
    const { width, height } = vandrel.resolution.getSceneSize();
    background.setPosition(width / 2, height / 2);
    background.setScale(1, POP.flatScale);
    background.setCascadeOpacityEnabledRecursively();
    return new Sequence(
      new ScaleTo(MOVE_SECONDS, 1).easing(easeBackOut()),
      new DelayTime(POP.staySeconds),
      new Spawn(new FadeOut(MOVE_SECONDS), new ScaleTo(MOVE_SECONDS, 1, POP.flatScale)),
    );
  }

  private showFromTop(): Sequence {
    const { background } = this;
    const { width, height } = vandrel.resolution.getSceneSize();
    const at = (y: number): Point => ({ x: width / 2, y });
    background.setPosition(at(height + background.height / 2));
    return new Sequence(
      new MoveTo(MOVE_SECONDS, at(height / 2)).easing(easeBackOut()),
      new DelayTime(STAY_SECONDS),
      new MoveTo(MOVE_SECONDS, at(-background.height / 2)).easing(easeBackIn()),
    );
  }
}
