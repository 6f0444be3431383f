import { expect, test } from 'vitest';
import { textureCache } from '#engine';
import { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import { SceneBackground } from './sceneBackground';

bundles.scene = new Bundle('scene', { urls: { background: '#background.webp' }, meta: {} });

const cases: [what: string, width: number, topCut: number | undefined, top: number, bottom: number][] = [
  ['a phone loses as much at the top as at the bottom', 750, 0.1, 0.05, 0.05],
  ['a tablet keeps what stands at the top', 1000, 0.1, 0.1, 0.22],
  ['a scene that does not ask for it keeps its middle', 1000, undefined, 0.16, 0.16],
];
test.each(cases)('%s', (_, width, topCut, top, bottom) => {
  const screen = { x: 0, y: -50, width, height: 1334 };
  const resolution = { getBgSize: () => screen, getBgRect: () => screen };
  Object.assign(vandrel, { config: {}, resolution });
  const address = bundles.scene!.urls.background!.getUrl() as string;
  textureCache.addImage(address, { width: 820, height: 1600 } as HTMLCanvasElement);
  const background = SceneBackground.create({ bundle: 'scene', backgroundId: 'background', topCut })!;
  background.updateScale();
  background.updatePosition();
  const { y, height, scaleY } = background.node;
  const above = y + (height * scaleY) / 2 - (screen.y + screen.height);
  const below = screen.y - (y - (height * scaleY) / 2);
  expect(above / (height * scaleY)).toBeCloseTo(top, 2);
  expect(below / (height * scaleY)).toBeCloseTo(bottom, 2);
});
