/*
 * Puts measurements of the project's own engine on the page's global object, for a driver to call
 * with a number of sprites or nodes. Each one waits until the engine has started and its own
 * animation is stopped, builds a scene, and then steps `director.mainLoop` by hand. `warmUp` has
 * to come before `runFrames`, because it installs that function over the scene it has built.
 */
import { director, Node, run, Scene, Sprite, Texture, view } from '../engine';
import { createMotion, HEIGHT, measureFrames, PIXEL_SCALE, paintTextures, WIDTH } from './motion';

declare global {
  var runFrames: (frames: number) => void;
}

const started = new Promise<void>((start) => run({}, start)).then(() => {
  // The measured frames are run by hand.
  director.stopAnimation();
  view.setDevicePixelRatio(PIXEL_SCALE);
  view.setDesignResolutionSize(WIDTH, HEIGHT);
});

async function startMoving(count: number): Promise<() => void> {
  await started;
  const textures = paintTextures().map((canvas) => Texture.fromImage(canvas));
  const scene = new Scene();
  const sprites = Array.from({ length: count }, (_, i) => new Sprite(textures[i % textures.length]));
  for (const sprite of sprites) scene.addChild(sprite);
  director.runScene(scene);
  const move = createMotion(sprites, 1);
  return () => {
    move();
    director.mainLoop(1 / 60);
  };
}

Object.assign(globalThis, {
  async measureMoving(count: number): Promise<number> {
    return measureFrames(await startMoving(count));
  },

  /** Leaves the frame to be run by `runFrames`, between two looks at the memory. */
  async warmUp(count: number): Promise<void> {
    const frame = await startMoving(count);
    await measureFrames(frame);
    Object.assign(globalThis, {
      runFrames(frames: number) {
        for (let i = 0; i < frames; i++) frame();
      },
    });
    globalThis.runFrames(100);
  },

  /** A still scene leaves so little to do that only many frames in a row can be measured. */
  async measureStill(count: number): Promise<number> {
    await started;
    const textures = paintTextures().map((canvas) => Texture.fromImage(canvas));
    const scene = new Scene();
    let parent: Node = scene;
    for (let i = 0; i < count; i++) {
      // Each tenth step makes a group instead of a sprite, so `count` covers both: 500 gives 50
      // groups of 9 sprites. Step 0 makes a group, so no sprite hangs on the scene itself.
      if (i % 10 === 0) {
        parent = new Node();
        scene.addChild(parent);
      } else parent.addChild(new Sprite(textures[i % textures.length]));
    }
    director.runScene(scene);
    // The result is dropped: these 140 frames only warm up the code before the timed loop.
    await measureFrames(() => director.mainLoop(1 / 60));
    const frames = 10_000;
    const begun = performance.now();
    for (let i = 0; i < frames; i++) director.mainLoop(1 / 60);
    return (performance.now() - begun) / frames;
  },
});
