import { skeleton } from '../../tools/packer/skeleton';
import { barFill, loadingTrack } from './bars';
import { at, picture } from './draw';
import { hero } from './hero';
import { HOP } from './hop';
import { type LoadingLayout, loadingBeach, quill } from './loading';

/** The pictures of a loading scene; the beach is drawn smaller, since nothing on it is sharp. */
const BEACH_SCALE = 0.8;

export function loadingPictures(layout: LoadingLayout): Record<string, string> {
  return {
    beach_png: loadingBeach(layout, '', BEACH_SCALE),
    hero_png: picture(360, 500, hero('happy'), { x: -180, y: -494, width: 360, height: 500 }),
    bg_loading: picture(110, 70, loadingTrack(110, 70)),
    bar_loading: barFill('gold', 70, 14),
    // The game puts the middle of the picture 70 before the end of the filled part.
    pointer_loading: picture(230, 190, at({ x: 62, y: 8 }, quill())),
  };
}

export function loadingSkeleton({ beach, hero: stand, logo, bar, text }: LoadingLayout) {
  const up = (y: number) => beach.height / 2 - y;
  return skeleton({
    width: beach.width,
    height: beach.height,
    bones: { hero: { at: [0, up(stand.y)], scale: stand.size } },
    boxes: {
      slot_logo: { at: [0, up(logo.y)], size: [logo.width, logo.width * 0.32] },
      slot_loading_bar: { at: [0, up(bar.y)], size: [bar.width, 70] },
      slot_loading_bar_message: { at: [0, up(text.y)], size: [bar.width, 50] },
      slot_custom_animation: { at: [0, up(stand.y - 200)], size: [10, 10] },
    },
    slots: {
      beach: { bone: 'root' as 'hero', picture: 'beach_png', scale: 1 / BEACH_SCALE },
      hero: { bone: 'hero', picture: 'hero_png', at: [0, 244] },
    },
    animations: { animation: { hero: HOP } },
  });
}
