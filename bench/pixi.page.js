/*
 * Times moving sprites in PixiJS with the same textures, motion and frame timing as the page of
 * the project's own engine, so that the two results can be compared.
 */
import { Container, Sprite, Texture, WebGLRenderer } from 'pixi.js';
import { createMotion, HEIGHT, measureFrames, PIXEL_SCALE, paintTextures, WIDTH } from './motion';

const renderer = new WebGLRenderer();
const started = renderer.init({
  canvas: document.getElementById('GameCanvas'),
  width: WIDTH,
  height: HEIGHT,
  antialias: false,
  resolution: PIXEL_SCALE,
});

globalThis.measureMoving = async (count) => {
  await started;
  const textures = paintTextures().map((canvas) => Texture.from(canvas));
  const stage = new Container();
  const sprites = Array.from({ length: count }, (_, i) => new Sprite(textures[i % textures.length]));
  for (const sprite of sprites) {
    sprite.anchor.set(0.5);
    stage.addChild(sprite);
  }
  // PixiJS counts rotation in radians, so this is one degree a frame.
  const move = createMotion(sprites, Math.PI / 180);
  return measureFrames(() => {
    move();
    renderer.render(stage);
  });
};
