import { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import { Timer } from '../../hud/timers/Timer';
import { CENTER } from '../../scenes/components/alignments';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    DAILY_CUP_TIMER_TEXT: FontStyle;
  }
}

addEntries(FONTS, { DAILY_CUP_TIMER_TEXT: { size: 40, name: 'nostroke', color: COLORS.WHITE } });

const STYLE = defineStyles('CupTimer', {
  width: 300,
  height: 100,
  text: { width: 400, height: 80, padding: { x: 24, y: 5 } },
});

/** White words on the dark ground of timers. */
export function createNotice(text: string, size: { width: number; height: number }): Node {
  const { x, y } = STYLE.text.padding;
  const plate = createScale9Sprite(bundles.timer!.frames.timer_bg_png!, Scale9Rect.TwoPixelXY);
  plate.setContentSize(size.width, size.height);
  const label = generateOnlyText(text, FONTS.DAILY_CUP_TIMER_TEXT);
  label.fitTo(size.width - 2 * x, size.height - 2 * y);
  plate.addChild(label);
  label.setAlignment(CENTER);
  return plate;
}

/** The time that is left, or a text in its place. */
export class CupTimer extends Node {
  private readonly text: string;

  constructor({ timeLeft, text }: { timeLeft: number; text: string }) {
    super();
    this.text = text;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.width, STYLE.height);
    this.showTimer(timeLeft);
  }

  showTimer(timeLeft: number): void {
    this.showOnly(new Timer(timeLeft, undefined, { font: FONTS.DAILY_CUP_TIMER_TEXT, width: STYLE.width }));
  }

  showText(text = this.text): void {
    this.showOnly(createNotice(text, STYLE.text));
  }

  private showOnly(node: Node): void {
    this.removeAllChildren();
    this.addChild(node);
    node.setAlignment(CENTER);
  }
}
