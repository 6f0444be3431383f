/*
 * Takes one sprite through its whole life without a browser or a real download. Bundles, loader
 * and texture cache are replaced by small fakes on the shared objects the sprite reads, and the
 * loader's callback is kept, so that the test decides when the picture arrives.
 */
import { expect, it, vi } from 'vitest';
import { Texture, textureCache } from '#engine';
import type { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { VirtualUrl } from '../../bundles/VirtualUrl';
import { vandrel } from '../../vandrel';
import { ThumbnailedSprite } from './ThumbnailedSprite';

it('shows the thumbnail as large as the picture, then the picture, and gives it back in the end', () => {
  const [thumb, picture] = [Texture.empty(50, 30), Texture.empty(210, 150)];
  const rect = { x: 0, y: 0, width: 50, height: 30 };
  const frame = { texture: thumb, rect, rotated: false, offset: { x: 0, y: 0 }, originalSize: rect };
  bundles.map = {
    frames: { island_thumb: { getSpriteFrame: () => frame } },
    meta: { sizes: { island: { width: 200, height: 150 } } },
  } as unknown as Bundle;
  let arrive = () => {};
  const bundleLoader = {
    loadLazyResource: (_: VirtualUrl, onSuccess: () => void) => {
      arrive = onSuccess;
    },
    deleteLazyResource: vi.fn(),
  };
  Object.assign(vandrel, { resolutionScale: 1, config: {}, bundleLoader });
  vi.spyOn(textureCache, 'get').mockReturnValue(picture);

  const sprite = new ThumbnailedSprite(new VirtualUrl('map', 'island', 'island.webp'));
  // The size comes from the bundle's `sizes`, not from the thumbnail: 200 / 50 = 4 and 150 / 30 =
  // 5.
  expect([sprite.width, sprite.thumbnail!.scaleX, sprite.thumbnail!.scaleY]).toEqual([200, 4, 5]);
  arrive();
  // The width turns from 200 to 210: once loaded, the texture's own size replaces the announced
  // one.
  expect([sprite.width, sprite.children.length, sprite.children[0]]).toEqual([210, 1, sprite.image]);
  sprite.cleanup();
  expect(bundleLoader.deleteLazyResource).toHaveBeenCalledOnce();
});
