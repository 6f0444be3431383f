/*
 * Builds a small skeleton, winds it to a moment between two samples and expects the preview's box
 * to hold that pose. The panel parts and the analysis are mocked, and the empty map of entries
 * makes the constructor fall back to what the source plays.
 */
import { expect, test, vi } from 'vitest';
import { type AtlasRegion, Node, Skeleton } from '#engine';
import type { Spine } from '#game';
import { skeleton } from '../../../../tools/packer/skeleton';
import { ScalePreview } from './ScalePreview';

vi.mock('./panelParts', () => ({ Box: Node, COLORS: {} }));
vi.mock('./analysis', () => ({
  listOwnAnimations: ({ spine }: Spine) => spine.data.animations,
  getPreviewEntries: () => new Map(),
}));

test('the box has room for the pose that is shown first, though it lies between two samples', () => {
  const size = { width: 100, height: 100, originalWidth: 100, originalHeight: 100 };
  const region = { ...size, x: 0, y: 0, offsetX: 0, offsetY: 0, page: size } as unknown as AtlasRegion;
  const file = skeleton({
    width: 100,
    height: 100,
    bones: { wing: {} },
    slots: { wing: { bone: 'wing', picture: 'wing_png' } },
    animations: {
      flap: {
        wing: {
          turn: [
            [0, 0],
            [1 / 60, 60, 'linear'],
          ],
        },
      },
    },
  });
  const spine = new Skeleton(file, { findRegion: () => region });
  // The wing turns 60 degrees in 1/60 s, so 1/80 s is three quarters of the way, 45 degrees. The
  // samples alone would give about 136.6, the side at 30 degrees.
  spine.state.setAnimation(0, spine.data.animations[0]!, false).trackTime = 1 / 80;
  const { width, height } = new ScalePreview({ spine, width: 0, height: 0 } as Spine, new Map());
  // The square stands on its corner there; the samples see it at 0, 30 and 60 degrees.
  expect([width, height]).toEqual([expect.closeTo(100 * Math.SQRT2, 1), expect.closeTo(100 * Math.SQRT2, 1)]);
});
