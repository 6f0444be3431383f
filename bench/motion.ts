/** The field, textures and motion that every engine under test is given. */
export const WIDTH = 750;
export const HEIGHT = 1334;
/** Only script time is measured: a small picture keeps a machine without a GPU from painting for ever. */
export const PIXEL_SCALE = 0.1;
const TEXTURES = 8;
const WARM_UP_FRAMES = 40;
const FRAMES = 100;

/** What sprites of most engines have in common. */
export interface Movable {
  x: number;
  y: number;
  rotation: number;
}

export function paintTextures(): HTMLCanvasElement[] {
  return Array.from({ length: TEXTURES }, (_, i) => {
    const canvas = document.createElement('canvas');
    canvas.width = 16;
    canvas.height = 16;
    const context = canvas.getContext('2d')!;
    context.fillStyle = `hsl(${(i * 360) / TEXTURES},80%,50%)`;
    context.fillRect(2, 2, 12, 12);
    return canvas;
  });
}

/** Scatters the sprites and returns what moves and turns each of them by one frame. */
export function createMotion(sprites: readonly Movable[], turn: number): () => void {
  const speedX = sprites.map((_, i) => ((i * 37) % 100) / 50 - 1);
  const speedY = sprites.map((_, i) => ((i * 61) % 100) / 50 - 1);
  sprites.forEach((sprite, i) => {
    sprite.x = (i * 97.3) % WIDTH;
    sprite.y = (i * 41.7) % HEIGHT;
  });
  return () => {
    for (let i = 0; i < sprites.length; i++) {
      const sprite = sprites[i]!;
      const x = sprite.x + speedX[i]!;
      const y = sprite.y + speedY[i]!;
      sprite.x = x < 0 ? WIDTH : x > WIDTH ? 0 : x;
      sprite.y = y < 0 ? HEIGHT : y > HEIGHT ? 0 : y;
      sprite.rotation += turn;
    }
  };
}

/**
 * Milliseconds of script for a frame, each frame at the browser's own pace. Other work on the machine only ever
 * adds time, so the faster half of the frames tells what a frame costs.
 */
export async function measureFrames(frame: () => void): Promise<number> {
  const times: number[] = [];
  for (let i = 0; i < WARM_UP_FRAMES + FRAMES; i++) {
    await new Promise(requestAnimationFrame);
    const started = performance.now();
    frame();
    if (i >= WARM_UP_FRAMES) times.push(performance.now() - started);
  }
  const faster = times.sort((a, b) => a - b).slice(0, FRAMES / 2);
  return faster.reduce((sum, time) => sum + time, 0) / faster.length;
}
