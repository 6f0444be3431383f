import { expect } from 'vitest';
import type { Node } from '#engine';
import type { ExtraWindow } from '../game/words/jar/ExtraWindow';
import { play } from './game';
import { goesTo } from './goesTo';

const LEVEL = 8;
/** In CSS pixels. */
const READABLE = 12;

/** Runs in the page. */
function measureWindow() {
  const { focusManager, resolution } = vandrel;
  const { wrapper } = focusManager.currentWindow() as unknown as ExtraWindow;
  const listSizes = (node: Node & { getFontSize?(): number }, outerScale: number): number[] => {
    const scale = outerScale * node.scaleY;
    if (node.getFontSize) return [node.getFontSize() * scale];
    return node.children.flatMap((child) => listSizes(child, scale));
  };
  const { x, y, width, height } = wrapper.getGlobalBoundingBox();
  const scene = resolution.getSceneSize();
  return {
    smallestText: Math.min(...listSizes(wrapper, resolution.scale / resolution.devicePixelRatio)),
    gapToEdge: Math.min(x, y, scene.width - x - width, scene.height - y - height),
  };
}

play('the fullest window can be read however the phone is turned', { level: LEVEL }, async (player) => {
  const { page } = player;
  await player.isFree();
  await goesTo(player, LEVEL);
  await player.isFree();
  const word = await page.evaluate(() => vandrel.Game.currentGame!.levelContent.extra!.at(-1)!);
  await player.joins(word);
  await player.isFree();
  await player.taps('cookieJar');
  await player.sees('Found in this level');

  for (const layout of ['wide', 'upright', 'wide'] as const) {
    await player.turns(layout);
    await player.waitFor('sees the cross', () => eyes.atRest(eyes.findControl('closeButton')), null);
    await player.sees(word);
    const { smallestText, gapToEdge } = await page.evaluate(measureWindow);
    expect(smallestText, layout).toBeGreaterThanOrEqual(READABLE);
    expect(gapToEdge, layout).toBeGreaterThanOrEqual(20);
  }
  await player.taps('closeButton');
});
