/*
 * Puts a small skeleton on the screen so that its pixels can be checked. The skeleton is written
 * out by hand and takes its pictures from an atlas painted on a canvas, so no picture file is
 * loaded. A caller starts the engine first, then shows the skeleton at a chosen moment of its
 * animation, and then reads pixels back.
 */
import {
  type AtlasRegion,
  type Color,
  director,
  run,
  Scene,
  Skeleton,
  type SkeletonFile,
  Texture,
} from '../index';
import { readPixels } from '../render/readCanvas.page';

/** Red, then a picture that is green in its left and blue in its right half; the second one lies turned. */
function makeAtlas() {
  const canvas = document.createElement('canvas');
  canvas.width = 60;
  canvas.height = 40;
  const context = canvas.getContext('2d')!;
  const fill = (style: string, x: number, y: number, width: number, height: number) => {
    context.fillStyle = style;
    context.fillRect(x, y, width, height);
  };
  fill('#ff0000', 0, 0, 20, 20);
  // Counter-clockwise, so its left half lies below.
  fill('#0000ff', 30, 0, 20, 20);
  // As u goes from 0 to 1, the turned region runs from page y 40 up to 0, so the left half is this
  // square at 20 to 40.
  fill('#00ff00', 30, 20, 20, 20);
  const texture = Texture.fromImage(canvas);
  const region = (name: string, x: number, width: number, rotate: boolean): AtlasRegion => ({
    name,
    texture,
    page: { width: 60, height: 40 },
    rotate,
    x,
    y: 0,
    width,
    height: 20,
    originalWidth: width,
    originalHeight: 20,
    offsetX: 0,
    offsetY: 0,
  });
  // Sizes are those of the upright picture: the turned one is 40 wide, but takes 20 across and 40
  // down on the page.
  const regions = [region('red', 0, 20, false), region('halves', 30, 40, true)];
  return { findRegion: (name: string) => regions.find((known) => known.name === name) };
}

/**
 * Turning the arm by 90 carries the hand from (50, 0) to (0, 50). The mesh's corners go from lower
 * left over upper left and upper right to lower right, so a deform offset of 4 skips the x and y
 * of both left corners.
 */
const file: SkeletonFile = {
  skeleton: { width: 100, height: 100 },
  bones: [{ name: 'root' }, { name: 'arm', parent: 'root' }, { name: 'hand', parent: 'arm', x: 50 }],
  slots: [
    { name: 'sleeve', bone: 'arm', attachment: 'red' },
    { name: 'flag', bone: 'hand', attachment: 'halves' },
  ],
  skins: {
    default: {
      sleeve: { red: {} },
      flag: {
        halves: {
          type: 'mesh',
          uvs: [0, 1, 0, 0, 1, 0, 1, 1],
          triangles: [0, 1, 2, 0, 2, 3],
          vertices: [-20, -10, -20, 10, 20, 10, 20, -10],
        },
      },
    },
  },
  animations: {
    turn: {
      bones: { arm: { rotate: [{ time: 0 }, { time: 1, angle: 90 }] } },
      // The right edge of the flag moves on by 20.
      deform: {
        default: {
          flag: { halves: [{ time: 0 }, { time: 1, offset: 4, vertices: [20, 0, 20, 0] }] },
        },
      },
      slots: {
        sleeve: {
          color: [
            { time: 0, color: 'ffffffff' },
            { time: 1, color: 'ffffff80' },
          ],
        },
      },
    },
  },
};

export const skeletons = {
  // Resolves when run calls back, so that a caller can wait before show hands a scene to the
  // director.
  start: (renderMode: 'webgl' | 'canvas') => new Promise<void>((started) => run({ renderMode }, started)),
  /** In the middle of a field of 200 x 200. */
  show(time: number, rotation: number, tint?: Color): void {
    // A time scale of 0 holds the entry at the time set by hand. The update with 0 comes last, as
    // it makes the pose follow the changed track.
    const scene = new Scene();
    const skeleton = new Skeleton(file, makeAtlas());
    skeleton.setPosition(100, 100);
    skeleton.setRotation(rotation);
    if (tint) skeleton.setColor(tint);
    scene.addChild(skeleton);
    director.runScene(scene);
    const entry = skeleton.setAnimation(0, 'turn')!;
    entry.timeScale = 0;
    entry.trackTime = time;
    skeleton.update(0);
  },
  read: readPixels,
};

// Code evaluated in the page reaches globals, but not the exports of this module.
Object.assign(globalThis, { skeletons });
