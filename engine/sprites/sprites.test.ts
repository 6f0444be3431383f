/*
 * Checks how sprites, nine-slice sprites, clips and particles turn their input into vertices,
 * canvas calls, rectangles and counts. No real picture or GPU is needed: images are bare sizes,
 * and renderers and contexts are small objects that take the calls. The bundle tests replace
 * hooks.findBundle and visit nodes in a chosen order, because a visit both reads and sets the
 * shared renderState.rendererBundle.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { hooks } from '../hooks';
import { DrawList } from '../render/DrawList';
import { renderState } from '../render/graphics';
import { Texture } from '../render/Texture';
import { ClippingNode } from '../scene/ClippingNode';
import { Node } from '../scene/Node';
import type { FrameHandle, SpriteFrame } from './frames';
import { NineSliceSprite } from './NineSliceSprite';
import { ParticleSystem } from './ParticleSystem';
import { Sprite } from './Sprite';

const image = (width: number, height: number) => ({ width, height }) as unknown as TexImageSource;

function frame(bundleName?: string, width = 90, height = 60): SpriteFrame {
  const texture = Texture.fromImage(image(width, height));
  // The name goes on the texture and on the frame: getTextureBundle reads the first, while
  // resolving a frame copies the second to the node.
  texture.bundleName = bundleName;
  const rect = { x: 0, y: 0, width, height };
  return { texture, rect, rotated: false, offset: { x: 0, y: 0 }, originalSize: rect, bundleName };
}

afterEach(() => {
  vi.restoreAllMocks();
  // Every visit of a node with a bundle leaves its name here, and a leftover one would choose the
  // atlas in the next test.
  renderState.rendererBundle = undefined;
});

test('a frame that lies turned on its atlas is drawn upright, and flips the right way', () => {
  // The rect holds the upright size, 40 x 30, so on the atlas the picture covers 30 x 40 pixels: x
  // from 10 to 40 and y from 20 to 60.
  const turned = {
    ...frame(undefined, 100, 100),
    rect: { x: 10, y: 20, width: 40, height: 30 },
    rotated: true,
  };
  const sprite = new Sprite(turned);
  const renderer = {
    // An offset of 1 makes the sprite write vertices 1 to 4, so slot 0 of the indices has to stay
    // 0 while the others get texture 3.
    batchTexture: () => ({ texId: 3, vertexOffset: 1 }),
    _batchRendering() {},
    _increaseBatchingSize() {},
    setScissor() {},
  };
  const corners = () => {
    // Both views share one buffer, as a vertex mixes floats with a packed colour; a vertex takes 6
    // words, of which 4 and 5 are u and v.
    const floats = new Float32Array(60);
    const indices = new Float32Array(5);
    expect(sprite.uploadData(renderer, floats, new Uint32Array(floats.buffer), indices)).toBe(4);
    expect([...indices]).toEqual([0, 3, 3, 3, 3]);
    // Pixels on the atlas: top left, bottom left, top right, bottom right.
    return [1, 2, 3, 4].map((at) => [4, 5].map((word) => Math.round(floats[at * 6 + word]! * 100)));
  };
  // The upright top left has x = 0 and y = 0, which gives u = 10 and v = 20 + 40 - 0 = 60; the top
  // right has x = 40 and so v = 20.
  const [topLeft, bottomLeft, topRight, bottomRight] = [
    [10, 60],
    [40, 60],
    [10, 20],
    [40, 20],
  ];
  expect(corners()).toEqual([topLeft, bottomLeft, topRight, bottomRight]);
  sprite.flippedX = true;
  // Left and right change places in the upright picture, not along the atlas, where the flip runs
  // vertically.
  expect(corners()).toEqual([topRight, bottomRight, topLeft, bottomLeft]);
  sprite.opacity = 0;
  expect(sprite.uploadData(renderer, new Float32Array(0), new Uint32Array(0), new Float32Array(0))).toBe(0);
});

describe('a nine-slice sprite', () => {
  const insetsOf = (node: NineSliceSprite) => [
    node.insetLeft,
    node.insetTop,
    node.insetRight,
    node.insetBottom,
  ];

  test('takes its insets from the cap, or the middle third without one', () => {
    const cap = { x: 10, y: 20, width: 50, height: 30 };
    // The right and bottom insets are what the cap leaves of 90 x 60: 90 - 10 - 50 = 30 and 60 -
    // 20 - 30 = 10.
    expect(insetsOf(new NineSliceSprite(frame(), cap))).toEqual([10, 20, 30, 10]);
    expect(insetsOf(new NineSliceSprite(frame()))).toEqual([30, 20, 30, 20]);
  });

  test('holds insets back until its texture has loaded, and then takes the last ones', () => {
    const texture = new Texture();
    const node = new NineSliceSprite();
    expect(node.initWithTexture(texture)).toBe(false);
    expect(node.setCapInsets({ x: 1, y: 1, width: 1, height: 1 })).toBe(false);
    // Replaces the caps held back before; once the size is known, the insets are 90 - 5 - 80 = 5
    // and 60 - 6 - 50 = 4.
    node.setCapInsets({ x: 5, y: 6, width: 80, height: 50 });
    texture.setImage(image(90, 60));
    expect(insetsOf(node)).toEqual([5, 6, 5, 4]);
    expect(node.getContentSize()).toEqual({ width: 90, height: 60 });
  });

  test('gives the size of the picture when it is drawn in one piece', () => {
    const node = new NineSliceSprite(frame());
    node.setRenderingType(NineSliceSprite.RenderingType.SIMPLE);
    node.setContentSize(300, 300);
    expect(node.getContentSize()).toEqual({ width: 90, height: 60 });
  });

  test('without WebGL it fills itself with copies of a picture that repeats', () => {
    const node = new NineSliceSprite(frame());
    const texture = node.getTexture()!;
    texture.density = 2;
    texture.setRepeat(true);
    node.setRenderingType(NineSliceSprite.RenderingType.SIMPLE);
    node.setContentSize(300, 200);
    const context = {
      canvas: { height: 1000 },
      setTransform() {},
      translate: vi.fn(),
      scale: vi.fn(),
      createPattern: vi.fn(() => 'copies'),
      fillRect: vi.fn(),
      fillStyle: '',
    };
    node.rendering(context as unknown as CanvasRenderingContext2D, 1, 1);
    expect(context.createPattern).toHaveBeenCalledWith(texture.image, 'repeat');
    // Content lies between -height and 0, so the fill starts 200 up. The pattern counts in image
    // pixels, two to a design unit, hence the scale of 0.5 and a fill of 600 x 400 for 300 x 200.
    expect(context.translate).toHaveBeenCalledWith(0, -200);
    expect(context.scale).toHaveBeenCalledWith(0.5, 0.5);
    expect(context.fillRect).toHaveBeenCalledWith(0, 0, 600, 400);
  });

  test.each([
    ['SLICED', 9],
    ['SIMPLE', 1],
  ] as const)('without WebGL a %s one counts as %d draw calls', (type, drawCalls) => {
    const node = new NineSliceSprite(frame());
    node.setRenderingType(NineSliceSprite.RenderingType[type]);
    const context = { canvas: { height: 1000 }, setTransform() {}, drawImage() {} };
    // The counter is shared by all drawing, so it starts from 0 here; a sliced picture is drawn as
    // 3 x 3 parts.
    renderState.drawCalls = 0;
    node.rendering(context as unknown as CanvasRenderingContext2D, 1, 1);
    expect(renderState.drawCalls).toBe(drawCalls);
  });

  test('keeps its picture when the new one cannot be had', () => {
    const node = new NineSliceSprite(frame());
    const texture = node.getTexture();
    // The new handle is stored, but without a frame showFrame isn't reached, and the texture
    // stays.
    node.setSpriteFrame({ getSpriteFrame: () => undefined });
    expect(node.getTexture()).toBe(texture);
  });
});

test('clips are cut down to the nearest enclosing clip that is on', () => {
  const clip = (parent: Node | null, x: number, isOn = true) => {
    const node = new ClippingNode();
    node.setPosition(x, 0);
    node.setContentSize(100, 50);
    node.setClippingEnabled(isOn);
    parent?.addChild(node);
    return node;
  };
  const root = new Node();
  root.setScale(2);
  const outer = clip(root, 0);
  const off = clip(outer, 10, false);
  const inner = clip(off, 60);
  expect(inner._getClippingParent()).toBe(outer);
  // Scaled by 2, inner begins at (10 + 60) * 2 = 140 and would reach 340, but outer ends at 200,
  // which leaves 60. The clip that is off still moves its children, though it cuts nothing.
  expect(inner._getClippingRect()).toEqual({ x: 140, y: 0, width: 60, height: 100 });
  // It begins at 300, beyond the end of outer, and the width stops at 0 instead of turning
  // negative.
  expect(clip(outer, 150)._getClippingRect().width).toBe(0);
});

test('a picture that was given before its bundle shows up with it', () => {
  let found: SpriteFrame | undefined;
  vi.spyOn(hooks, 'findBundle').mockImplementation(() => ({ isLoaded: () => !!found }));
  // The handle reads found on each call, and the sprite keeps it after the first failure, so a
  // later visit can resolve it again.
  const sprite = new Sprite({ bundleName: 'map', getSpriteFrame: () => found });
  sprite.visit(new DrawList());
  expect(sprite.width).toBe(0);
  found = frame('map');
  sprite.visit(new DrawList());
  expect(sprite.width).toBe(90);
});

describe('a picture that is packed into several bundles', () => {
  const atlases: Record<string, SpriteFrame | undefined> = { ui: frame('ui'), main: frame('main') };
  const loaded = new Set(['ui', 'main']);
  const icon: FrameHandle = {
    bundleName: 'icons',
    // Follows the bundle drawn last, and falls back to ui when there is none or it has no such
    // picture.
    getSpriteFrame: () => atlases[renderState.rendererBundle ?? ''] ?? atlases.ui,
  };
  const visit = (...nodes: Node[]) => {
    const list = new DrawList();
    for (const node of nodes) node.visit(list);
  };
  // Called in each test, since afterEach takes the spy away; loaded is read on every call, so
  // later changes to it count.
  const know = () =>
    vi.spyOn(hooks, 'findBundle').mockImplementation((name) => ({
      injectTo: name === 'icons' ? ['ui', 'main'] : undefined,
      isLoaded: () => loaded.has(name),
    }));

  test('comes from the atlas that was drawn last', () => {
    know();
    const sprite = new Sprite(icon);
    expect(sprite.getTextureBundle()).toBe('ui');
    // The order matters: the first sprite sets rendererBundle to main, and only then does the icon
    // see a current bundle that differs from its own.
    visit(new Sprite(frame('main')), sprite);
    expect(sprite.getTextureBundle()).toBe('main');
  });

  test('moves off a bundle that is gone', () => {
    know();
    const sprite = new Sprite(icon);
    loaded.delete('ui');
    const { ui } = atlases;
    // No bundle has been drawn yet, so the handle takes its fallback, which now has to lead to
    // main.
    atlases.ui = atlases.main;
    visit(sprite);
    expect(sprite.getTextureBundle()).toBe('main');
    // The describe block shares both collections, and afterEach doesn't reset them.
    atlases.ui = ui;
    loaded.add('ui');
  });
});

test('particles are read from their description, born at its rate and gone after their life', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const description = { emitterType: '0', maxParticles: '40', particleLifespan: 2, duration: 1, speed: 10 };
  const system = new ParticleSystem({ ...description, startParticleSize: 5, spriteFrame: frame('fx') });
  expect([system.getTotalParticles(), system.getTextureBundle()]).toEqual([40, 'fx']);
  system.update(0.5);
  // 40 particles over a life of 2 seconds make 20 a second, so 10 in half a second.
  expect(system.getParticleCount()).toBe(10);
  // Passes the duration of 1 second: births end, while particles already born live on until the
  // next update.
  system.update(0.75);
  expect(system.isActive()).toBe(false);
  system.update(2);
  expect(system.getParticleCount()).toBe(0);
  expect(new ParticleSystem().getTotalParticles()).toBe(100);
  expect(new ParticleSystem().initWithDictionary({ ...description, emitterType: 7 })).toBe(false);
});
