import {
  color,
  director,
  getFontProperties,
  Label,
  loader,
  type Rect,
  run,
  Scene,
  TEXT_ALIGNMENT_CENTER,
  TEXT_ALIGNMENT_RIGHT,
  VERTICAL_TEXT_ALIGNMENT_CENTER,
} from '../index';
import { copyCanvas } from '../render/readCanvas.page';

/** Left half of the field: the labels at their places; each is alone in its strip, so that its ink can be told. */
const labels: Record<string, () => Label> = {
  latin() {
    const label = new Label('Ångström gypsy!', { fontName: 'DejaVu Sans', fontSize: 40 });
    label.setFontFillColor(color(255, 255, 0));
    return label;
  },
  japanese() {
    const label = new Label('文字をつないで、単語を作ろう。', { fontName: 'Noto Sans CJK JP', fontSize: 36 });
    label._wrapWidth = 300;
    label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    return label;
  },
  arabic() {
    const label = new Label('كلمات متقاطعة!\nلعبة', { fontName: 'DejaVu Sans', fontSize: 36 });
    label._isRTL = true;
    label.setHorizontalAlignment(TEXT_ALIGNMENT_RIGHT);
    return label;
  },
  stroke() {
    const label = new Label('Bold play', { fontName: 'DejaVu Sans', fontSize: 50 });
    label.enableStroke(color(255, 0, 0), 4);
    label.enableShadow(color(0, 0, 255), { x: 0, y: -8 }, 0);
    return label;
  },
  box() {
    const label = new Label('A long text that has to shrink into its box', {
      fontName: 'DejaVu Sans',
      fontSize: 40,
      dimensions: { width: 240, height: 80 },
      horizontalAlignment: TEXT_ALIGNMENT_CENTER,
      verticalAlignment: VERTICAL_TEXT_ALIGNMENT_CENTER,
    });
    label.setColor(color(0, 255, 0));
    return label;
  },
};

let shown: Label;
let scene: Scene;

/** The smallest box around all pixels that are not black, in design units from the lower left. */
function findInk(): Rect {
  const { data, width, height } = copyCanvas();
  let [left, top, right, bottom] = [width, height, 0, 0];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const at = (y * width + x) * 4;
      if (data[at]! + data[at + 1]! + data[at + 2]! < 60) continue;
      left = Math.min(left, x);
      right = Math.max(right, x + 1);
      top = Math.min(top, y);
      bottom = Math.max(bottom, y + 1);
    }
  }
  const ratio = devicePixelRatio;
  return {
    x: left / ratio,
    y: (height - bottom) / ratio,
    width: (right - left) / ratio,
    height: (bottom - top) / ratio,
  };
}

/** How much light the left and the right half of the field give. */
function sumHalves(): number[] {
  const { data, width } = copyCanvas();
  const sums = [0, 0];
  for (let at = 0; at < data.length; at += 4) {
    sums[(at / 4) % width < width / 2 ? 0 : 1]! += data[at]! + data[at + 1]! + data[at + 2]!;
  }
  return sums;
}

export const texts = {
  start: (renderMode: 'webgl' | 'canvas') => new Promise<void>((started) => run({ renderMode }, started)),
  /** Alone in the middle of the field. */
  show(name: string): { box: Rect; ink: Rect; fontSize: number } {
    scene = new Scene();
    shown = labels[name]!();
    shown.setAnchorPoint(0.5, 0.5);
    shown.setPosition(200, 100);
    scene.addChild(shown);
    director.runScene(scene);
    const box = shown.getBoundingBox();
    return { box, ink: findInk(), fontSize: shown.getFontSize() };
  },
  /** Two letters that share their picture, of which the right one then changes. What the left and the right half show. */
  share(change: 'text' | 'colour' | 'tint' | 'leaves'): { before: number[]; after: number[] } {
    const twins = new Scene();
    const [, right] = [100, 300].map((x) => {
      const label = new Label('W', { fontName: 'DejaVu Sans', fontSize: 80 });
      label.sharesPicture = true;
      label.setPosition(x, 100);
      twins.addChild(label);
      return label;
    }) as [Label, Label];
    director.runScene(twins);
    const before = sumHalves();
    if (change === 'text') right.setString('I');
    else if (change === 'colour') right.setFontFillColor(color(255, 0, 0));
    else if (change === 'tint') right.setColor(color(255, 0, 0));
    else right.removeFromParent();
    return { before, after: sumHalves() };
  },
  /** More letters than a page holds, each shown alone. How many look otherwise than with a picture of their own. */
  countSpoiltByPages(): number {
    const shine = (letter: string, sharesPicture: boolean) => {
      const label = Object.assign(new Label(letter, { fontName: 'DejaVu Sans', fontSize: 130 }), {
        sharesPicture,
      });
      label.setPosition(200, 100);
      const alone = new Scene();
      alone.addChild(label);
      director.runScene(alone);
      return sumHalves();
    };
    return [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'].filter((letter) => {
      const [own, shared] = [shine(letter, false), shine(letter, true)];
      return own.some((light, half) => Math.abs(light - shared[half]!) > light / 200);
    }).length;
  },
  /** The width before and after a web font has arrived. */
  async loadFont(name: string, url: string): Promise<{ before: number; after: number; metrics: boolean }> {
    const label = new Label('Wheel of letters', { fontName: name, fontSize: 40 });
    const metrics = getFontProperties(name, 40);
    const before = label.width;
    await new Promise<void>((loaded, failed) =>
      loader.load({ type: 'font', name, srcs: [url] }, (errors) =>
        errors ? failed(new Error(errors[0]?.errorMessage)) : loaded(),
      ),
    );
    await new Promise((next) => setTimeout(next, 50));
    return { before, after: label.width, metrics: getFontProperties(name, 40) !== metrics };
  },
};

Object.assign(globalThis, { texts });
