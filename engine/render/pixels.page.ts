/*
 * Keeps a set of small named scenes and offers calls to show one, read back what was drawn, count
 * reported errors, and take the graphics context away and back. `start` comes first, since it
 * brings up the engine and its renderer; `show` then fills a new scene by name and hands it to the
 * director. The reading calls draw a frame themselves instead of waiting for the frame loop.
 * `lose` has to precede `restore`, which uses the extension that `lose` has stored.
 */
import {
  ClippingNode,
  type Color,
  color,
  DrawNode,
  director,
  GRAY_SPRITE_PROGRAM,
  hooks,
  Label,
  NineSliceSprite,
  type Node,
  RenderTexture,
  renderState,
  requestDraw,
  run,
  Scene,
  Sprite,
  shaderCache,
  Texture,
  WebGLRenderer,
} from '../index';
import { skeletons } from '../skeleton/Skeleton.page';
import { readPixels } from './readCanvas.page';

const RED = '#ff0000';
const GREEN = '#00ff00';
const BLUE = '#0000ff';
const YELLOW = '#ffff00';
const WHITE = '#ffffff';

/** A texture of so many cells of plain colour, row by row from the top. */
function cells(size: number, ...rows: string[][]): Texture {
  const canvas = document.createElement('canvas');
  // The first row sets the width for all of them: two rows of two cells at size 10 make a picture
  // of 20 x 20.
  canvas.width = size * rows[0]!.length;
  canvas.height = size * rows.length;
  const context = canvas.getContext('2d')!;
  rows.forEach((row, y) => {
    row.forEach((style, x) => {
      context.fillStyle = style;
      context.fillRect(x * size, y * size, size, size);
    });
  });
  return Texture.fromImage(canvas);
}

function put<T extends Node>(parent: Node, child: T, x: number, y: number): T {
  child.setPosition(x, y);
  parent.addChild(child);
  return child;
}

/** Everything stands in a field of 200 x 200, which is also the size of the page. */
const scenes: Record<string, (scene: Scene) => void> = {
  empty() {},
  atlases(scene) {
    [RED, GREEN, BLUE, YELLOW, WHITE].forEach((style, i) => {
      put(scene, new Sprite(cells(20, [style])), 20 + i * 40, 100);
    });
  },
  corners(scene) {
    // Each corner has its own colour, so a flip or a turn shows in which colour ends up where:
    // turned by 90, red goes from top left to top right.
    const texture = cells(10, [RED, GREEN], [BLUE, YELLOW]);
    put(scene, new Sprite(texture), 30, 150);
    put(scene, new Sprite(texture), 80, 150).flippedX = true;
    put(scene, new Sprite(texture), 130, 150).flippedY = true;
    put(scene, new Sprite(texture), 30, 50).rotation = 90;
    const wide = put(scene, new Sprite(texture), 100, 50);
    wide.setScale(4, 1);
    const tinted = put(scene, new Sprite(cells(20, [WHITE])), 170, 50);
    tinted.color = color(0, 128, 255);
    tinted.opacity = 128;
  },
  nineSlice(scene) {
    const texture = cells(10, [RED, GREEN, BLUE], [YELLOW, WHITE, YELLOW], [BLUE, GREEN, RED]);
    const sprite = new NineSliceSprite();
    sprite.initWithTexture(texture);
    sprite.setContentSize(120, 160);
    put(scene, sprite, 100, 100);
  },
  halfPixels(scene) {
    const texture = cells(10, [WHITE, WHITE, WHITE], [WHITE, WHITE, WHITE], [WHITE, WHITE, WHITE]);
    const sprite = new NineSliceSprite();
    sprite.initWithTexture(texture);
    sprite.setContentSize(100, 100);
    // All cells are alike, so a gap between the slices would stand out. The half moves the edges
    // off the pixel grid: 100.5 - 50 = 50.5 for a centred sprite.
    put(scene, sprite, 100.5, 100.5);
  },
  clips(scene) {
    const clip = (parent: Node, x: number, y: number, width: number, height: number) => {
      const node = put(parent, new ClippingNode(), x, y);
      node.setContentSize(width, height);
      node.setClippingEnabled(true);
      return node;
    };
    const fill = (parent: Node, style: string, zOrder: number) => {
      const sprite = new Sprite(cells(400, [style]));
      parent.addChild(sprite, zOrder);
    };
    const outer = clip(scene, 20, 20, 100, 100);
    fill(outer, RED, 0);
    // In the field this box runs from 70 to 170 and the outer one from 20 to 120, so green is left
    // only from 70 to 120.
    const inner = clip(outer, 50, 50, 100, 100);
    fill(inner, GREEN, 0);
    // Drawn after the inner clip and, at a height of about 30, below its box: it shows only if the
    // outer box is in force again.
    const behind = put(outer, new Sprite(cells(10, [BLUE])), 95, 10);
    behind.zIndex = 1;
    put(scene, new Sprite(cells(10, [YELLOW])), 180, 180);
  },
  gray(scene) {
    const texture = cells(20, [RED]);
    put(scene, new Sprite(texture), 50, 100);
    const gray = put(scene, new Sprite(texture), 100, 100);
    gray.setShaderProgram(shaderCache.programForKey(GRAY_SPRITE_PROGRAM));
    put(scene, new Sprite(texture), 150, 100);
  },
  lifted(scene) {
    const below = put(scene, new Sprite(cells(40, [GREEN])), 50, 100);
    const tag = put(below, new Sprite(cells(20, [BLUE])), 20, 20);
    tag._setGlobalZOrder(true);
    // Larger than the green square and drawn after it, so the blue tag stays in sight only by
    // being lifted.
    put(scene, new Sprite(cells(60, [RED])), 50, 100);
    const behind = put(scene, new Sprite(cells(20, [WHITE])), 150, 100);
    // The yellow child covers its whole parent, so it has to be drawn first, or the white would
    // vanish.
    behind.addChild(new Sprite(cells(60, [YELLOW])), -1);
  },
  shapes(scene) {
    const shapes = put(scene, new DrawNode(), 20, 20);
    const line: Color = color(255, 255, 0);
    shapes.drawRect({ x: 0, y: 0 }, { x: 60, y: 60 }, color(255, 0, 0), 10, line);
    shapes.drawSegment({ x: 100, y: 100 }, { x: 140, y: 100 }, 20, color(0, 0, 255));
  },
  label(scene) {
    put(scene, new Label('Quill', { fontName: 'sans-serif', fontSize: 60 }), 100, 100);
  },
  faults(scene) {
    put(scene, new Sprite(cells(20, [RED])), 20, 100);
    // A GPU that refuses the picture, as browsers have it do with those of other servers.
    put(scene, new Sprite(Texture.fromImage({ width: 20, height: 20 } as TexImageSource)), 60, 100);
    const broken = put(scene, new Sprite(cells(20, [BLUE])), 100, 100);
    // WebGL goes through `uploadData` and the 2D canvas through `rendering`, so the sprite fails
    // in both modes.
    broken.uploadData = broken.rendering = () => {
      throw new Error('broken sprite');
    };
    put(scene, new Sprite(cells(20, [GREEN])), 140, 100);
  },
  picture(scene) {
    const original = new Scene();
    put(original, new Sprite(cells(20, [RED], [GREEN])), 50, 150);
    const { sprite } = draw(new RenderTexture(200, 200), original);
    sprite.removeFromParent(false);
    sprite.setScale(1, -1);
    put(scene, sprite, 100, 100);
  },
};

function draw(texture: RenderTexture, node: Node): RenderTexture {
  texture.begin();
  texture.draw(node);
  texture.end();
  return texture;
}

/**
 * Kept because a lost context gives out no extensions, so `restore` could not ask for it.
 */
let loseContext: WEBGL_lose_context | null = null;

export const pixels = {
  start(renderMode: 'webgl' | 'canvas', textureCount = 8): Promise<void> {
    renderState.textureCount = textureCount;
    // `run` throws when the page has no canvas; inside the promise that becomes a rejection.
    return new Promise((started) => run({ renderMode }, started));
  },
  show(name: string): void {
    if (name === 'skeleton') {
      skeletons.show(0.5, 30);
      return;
    }
    const scene = new Scene();
    // An unknown name throws here, before the running scene is replaced.
    scenes[name]!(scene);
    director.runScene(scene);
  },
  read: readPixels,
  /** Everything on the canvas. */
  readAll(): string {
    // An unchanged scene would not be drawn again, and a WebGL canvas may be empty once this turn
    // is over, so the draw is asked for, done and copied in one go.
    requestDraw();
    director.drawScene();
    const canvas = document.getElementById('GameCanvas') as HTMLCanvasElement;
    return canvas.toDataURL();
  },
  /** Shows the scene for some frames, and counts what is reported meanwhile. */
  countFaults(name: string): number {
    let faults = 0;
    const { reportError } = hooks;
    hooks.reportError = () => faults++;
    pixels.show(name);
    // Five frames tell a fault that is reported once (1) from one that comes back with every frame
    // (5).
    for (let frame = 0; frame < 5; frame++) pixels.readAll();
    hooks.reportError = reportError;
    return faults;
  },
  drawCalls: () => renderState.drawCalls,
  isWebGL: () => director.renderer instanceof WebGLRenderer,
  lose(): Promise<void> {
    const canvas = document.getElementById('GameCanvas') as HTMLCanvasElement;
    loseContext ??= canvas.getContext('webgl2')!.getExtension('WEBGL_lose_context');
    return new Promise((lost) => {
      canvas.addEventListener('webglcontextlost', () => lost(), { once: true });
      loseContext!.loseContext();
    });
  },
  restore(): Promise<void> {
    const canvas = document.getElementById('GameCanvas') as HTMLCanvasElement;
    return new Promise((restored) => {
      canvas.addEventListener('webglcontextrestored', () => restored(), { once: true });
      loseContext!.restoreContext();
    });
  },
};

Object.assign(globalThis, { pixels });
