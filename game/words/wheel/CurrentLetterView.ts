import { easeBackOut, easeOut, FadeIn, Node, ScaleTo, Spawn } from '#engine';
import { defineStyles } from '../../ui/styles/styles';
import { type CharNode, CharView } from '../CharView';

const STYLE = defineStyles('CurrentLetterView', { scale: 0.8 });

const SHOW_SECONDS = 0.2;

/** A letter of the word above the wheel, on its tile. When the word is right, this very node flies to its cell. */
export class CurrentLetterView extends Node {
  readonly charView: CharNode;
  override readonly baseScale = STYLE.scale;
  private wasFlying = false;

  constructor(readonly char: string) {
    super();
    this.charView = CharView.Create(char);
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(this.charView.getContentSize());
    this.charView.setPosition(this.width / 2, this.height / 2);
    this.addChild(this.charView);
    this.cascadeOpacityEnabled = true;
    this.cascadeColorEnabled = true;
    this.setScale(this.baseScale);
  }

  /** For the next word. */
  reuse(): void {
    this.wasFlying = false;
    this.stopAllActions();
    this.setScale(this.baseScale);
    this.setOpacity(255);
    this.setVisible(true);
  }

  showUp(): void {
    const scale = this.baseScale;
    this.setOpacity(0);
    this.setScale(0.6 * scale);
    // Most of it in the first frames: the finger is already on its way to the next letter.
    const fade = new FadeIn(SHOW_SECONDS).easing(easeOut(3));
    this.runAction(new Spawn(fade, new ScaleTo(SHOW_SECONDS, scale).easing(easeBackOut())));
  }

  isFlying(): boolean {
    return this.wasFlying;
  }
  setFlying(): void {
    this.wasFlying = true;
  }
}
