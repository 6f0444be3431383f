import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../tests/browser';
import type { ToolkitPage } from './testing/toolkitPage';

declare const toolkit: ToolkitPage;
declare const ready: Promise<void>;

let module: ModulePage;

beforeAll(async () => {
  module = await openModule('game/ui/testing/toolkitPage.ts', {
    before: ['engine/page.ts'],
    width: 414,
    height: 736,
  });
  await module.page.evaluate(async () => {
    await ready;
    toolkit.vandrel.Shaders.initialize();
  });
});

afterEach(() =>
  module.page.evaluate(() => {
    const { scene } = toolkit;
    for (const child of [...scene.children]) if (child !== scene.movingNode) child.removeFromParent();
  }),
);

afterAll(async () => {
  await module.close();
  await closeBrowser();
  expect(module.errors).toEqual([]);
});

type Look = 'grayscaleSprite' | 'outline' | 'flicker' | 'blur_fade' | 'blur_curtain' | 'glare';
type Uniforms = Record<string, number | number[]>;

const BLUR = { u_blurOffset: 0.005, u_extent: 1, u_dim: 0.5 };
const BAND = { u_width: 50, u_slope: 0, u_color: [1, 1, 1, 0.5] };

/** Colours of 0 to 255 that come out where the picture has the given one. */
const LOOKS: [name: string, look: Look, picture: string, uniforms: Uniforms, seen: number[]][] = [
  ['red turns grey, with a breath of colour', 'grayscaleSprite', 'rgb(255 0 0)', {}, [102, 51, 51]],
  ['a solid part takes the one colour', 'outline', 'rgb(9 9 9 / 80%)', {}, [255, 245, 0]],
  ['a soft part goes', 'outline', 'rgb(9 9 9 / 79%)', {}, [0, 0, 0]],
  [
    'nothing brighter than white',
    'flicker',
    'rgb(204 100 0)',
    { sineTime: 1, flickColor: [1, 0.5, 1] },
    [255, 150, 0],
  ],
  [
    'a blur of almost nothing only dims',
    'blur_fade',
    'rgb(200 100 0)',
    { ...BLUR, u_blurStrength: 0.1 },
    [100, 50, 0],
  ],
  [
    'an even picture stays even when blurred',
    'blur_fade',
    'rgb(200 100 0)',
    { ...BLUR, u_blurStrength: 1 },
    [100, 50, 0],
  ],
  ['the middle of the glare', 'glare', 'rgb(100 0 0)', { ...BAND, u_center: [0, 0] }, [178, 128, 128]],
  ['far from the glare', 'glare', 'rgb(100 0 0)', { ...BAND, u_center: [60, 0] }, [100, 0, 0]],
];

test.each(LOOKS)('%s', async (_name, look, picture, uniforms, seen) => {
  const pixel = await module.page.evaluate(
    ([key, style, values]) => {
      const { addBox, director, paint, readPixel, scene, vandrel } = toolkit;
      const box = addBox(300, 600, 100, { r: 255, g: 255, b: 255 });
      box.setTexture(paint(100, 100, style));
      if (key === 'glare') vandrel.Shaders.getGlareProgram();
      const program = vandrel.Shaders.getProgram(key)!;
      box.setShaderProgram(program);
      for (const [name, value] of Object.entries(values)) {
        // The glare's place is given from the middle of the picture.
        const { x, y } = scene.convertToWorldSpace({ x: 300, y: 600 });
        program.setUniform(name, name === 'u_center' ? [x + (value as number[])[0]!, y] : value);
      }
      director.drawScene();
      return readPixel(300, 600);
    },
    [look, picture, uniforms] as const,
  );
  const farthest = Math.max(...seen.map((value, index) => Math.abs(pixel[index]! - value)));
  expect(farthest, `${pixel} instead of ${seen}`).toBeLessThanOrEqual(2);
});

test('grey, flicker and blur take turns on one node and leave it as it was', async () => {
  const seen = await module.page.evaluate(() => {
    const { addBox, director, readPixel, vandrel } = toolkit;
    const { UI } = vandrel;
    const box = addBox(300, 600, 100, { r: 255, g: 0, b: 0 });
    const look = () => {
      director.drawScene();
      return readPixel(300, 600).slice(0, 3).join();
    };
    const colors = [look()];
    for (const change of [
      () => UI.convertToGrayScale(box),
      () => UI.convertToGrayScale(box, true),
      // The first blur of a node that was grey once must blur, not clear.
      () => UI.toggleBlur(box, { dim: 1 }),
      () => UI.toggleBlur(box),
      () => UI.toggleFlickering(box),
      () => UI.toggleFlickering(box),
    ]) {
      change();
      colors.push(look());
    }
    return colors;
  });
  expect(seen).toEqual(['255,0,0', '204,0,0', '255,0,0', '0,0,0', '255,0,0', '255,0,0', '255,0,0']);
});

test('what is off looks so, down to the digits, and comes back as it was', async () => {
  const seen = await module.page.evaluate(() => {
    const { director, readPixel, scene, vandrel } = toolkit;
    const text = new vandrel.TextWithIcon('1111', { font: { size: 200 } });
    scene.addChild(text);
    text.setPosition(300, 600);
    const look = () => {
      director.drawScene();
      // Between two digits there is a gap.
      return Math.max(...[0, 10, 20, 30].map((dx) => readPixel(300 + dx, 600)[0]!));
    };
    const looks = [look()];
    text.disable();
    looks.push(look());
    text.enable();
    return [...looks, look()];
  });
  expect(seen).toEqual([255, 200, 255]);
});

test('a still picture of the scene lies exactly over it, and a pattern repeats its picture', async () => {
  const seen = await module.page.evaluate(() => {
    const { addBox, director, paint, readPixel, scene, vandrel } = toolkit;
    const { UI } = vandrel;
    const boxes = [
      addBox(100, 1100, 50, { r: 255, g: 0, b: 0 }),
      addBox(400, 200, 50, { r: 0, g: 255, b: 0 }),
    ];
    director.drawScene();
    const still = UI.createSceneScreenshot();
    for (const box of boxes) box.removeFromParent();
    scene.addChild(still);
    director.drawScene();
    const places = [
      [100, 1100],
      [123, 1077],
      [400, 200],
      [127, 1100],
    ] as const;
    const picture = places.map(([x, y]) => readPixel(x, y).slice(0, 3).join());

    const texture = paint(16, 16, 'blue');
    const rect = { x: 0, y: 0, width: 16, height: 16 };
    const frame = { texture, rect, rotated: false, offset: { x: 0, y: 0 }, originalSize: rect };
    scene.addChild(UI.createPatternSprite({ getSpriteFrame: () => frame }, { width: 500, height: 500 }));
    director.drawScene();
    const pattern = [readPixel(5, 5), readPixel(495, 495), readPixel(505, 495)].map((pixel) => pixel[2]);
    return { picture, pattern };
  });
  expect(seen).toEqual({
    picture: ['255,0,0', '255,0,0', '0,255,0', '0,0,0'],
    pattern: [255, 255, 0],
  });
});

test('numbers in drawn digits', async () => {
  const result = await module.page.evaluate(() => {
    const { vandrel } = toolkit;
    const { ImageFont } = vandrel.UI;
    const font = { size: 60, color: { r: 255, g: 255, b: 255 } };
    const lefts = (text: string, fixedNumberWidth = false) => {
      const { letters } = new ImageFont(text, font, { fixedNumberWidth });
      return letters.children.map(({ x, width }) => x - width / 2);
    };
    const gaps = (text: string) => {
      const places = lefts(text);
      const steps = places.slice(1).map((x, index) => x - places[index]!);
      return steps.map((step) => step > Math.min(...steps) + 1);
    };
    const label = vandrel.UI.generateOnlyText('12', font);
    const number = new ImageFont('12', font);
    const shrunk = new ImageFont('22222', font);
    shrunk.fitTo(70);
    return {
      applicable: ['', 12, '12:30', '12x'].map((text) => ImageFont.IsApplicable(font, text)),
      sizes: ['12', '12:30'].map((text) => new ImageFont(text, font).baseFont.size),
      // The size that suits best is not loaded: its digits would be missing.
      large: new ImageFont('12', { size: 100 }).baseFont.size,
      million: gaps('2222222'),
      fraction: gaps('0.22222').slice(2),
      fixed: lefts('111', true).length === 3 && new ImageFont('11', font, { fixedNumberWidth: true }).width,
      asWide: new ImageFont('00', font, { fixedNumberWidth: true }).width,
      sameHeight: number.height === label.height,
      shrunk: [shrunk.width <= 70, shrunk.getFontSize()],
    };
  });
  expect(result).toMatchObject({
    applicable: [true, true, true, false],
    sizes: [60, 40],
    large: 60,
    million: [true, false, false, true, false, false],
    fraction: [false, false, true, false],
    sameHeight: true,
  });
  expect(result.fixed).toBe(result.asWide);
  expect(result.shrunk).toEqual([true, 29]);
});
