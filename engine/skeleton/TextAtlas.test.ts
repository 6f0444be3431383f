/*
 * Checks how a page's name becomes an address, and how an atlas text turns into regions that point
 * at their page and texture. The texture cache is shared with the code under test, so pictures put
 * there first are the ones the atlas is expected to hand back.
 */
import { expect, test } from 'vitest';
import { textureCache } from '../render/TextureCache';
import { pageAddress, TextAtlas } from './TextAtlas';

test.each([
  ['hero.png', 'https://host/a/hero.atlas', '', 'https://host/a/hero.png'],
  ['hero.png', 'a/hero.atlas', '', 'a/hero.png'],
  ['https://other/hero.png', 'https://host/a/hero.atlas', '', 'https://other/hero.png'],
  ['res/hero.png', 'a/hero.atlas', 'res/', 'hero.png'],
])('the page "%s" of the atlas "%s"', (name, atlas, basePath, address) => {
  expect(pageAddress(name, atlas, basePath)).toBe(address);
});

const TEXT = `
hero.png
size: 64,32
format: RGBA8888
filter: Linear,Linear
repeat: none
head
  rotate: true
  xy: 2, 3
  size: 10, 20
  orig: 12, 22
  offset: 1, 0
  index: -1

more.png
size: 8,8
tail
  rotate: false
  xy: 0, 0
  size: 8, 8
  orig: 8, 8
  offset: 0, 0
  index: -1
`;

test('pictures of several pages', () => {
  // The pictures measure one pixel, so the 64 by 32 expected below can come only from the page's
  // size line.
  const [hero, more] = ['a/hero.png', 'a/more.png'].map((url) =>
    textureCache.addImage(url, { width: 1, height: 1 } as HTMLCanvasElement),
  );
  const atlas = new TextAtlas(TEXT, 'a/hero.atlas');
  expect(atlas.findRegion('head')).toMatchObject({
    texture: hero,
    page: { width: 64, height: 32 },
    rotate: true,
    x: 2,
    y: 3,
    width: 10,
    height: 20,
    originalWidth: 12,
    originalHeight: 22,
    offsetX: 1,
    offsetY: 0,
  });
  expect(atlas.findRegion('tail')!.texture).toBe(more);
  expect(atlas.findRegion('size')).toBeUndefined();
});
