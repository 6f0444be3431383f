/*
 * Holds the places of the loading scene for an upright, a wide and a square screen, and draws what
 * stays still in it as SVG text. The beach drawing reads only the beach, hero and tiles of a
 * layout and paints rays, the hero's shadow and the letter tiles into one picture. The page's
 * first picture uses no layout: it stacks four drawings of one frame, so that each can move by
 * itself.
 */
import { WIDE_PALMS, WIDE_SIZE, WIDE_SKY } from './beaches';
import { at, glow, picture, round } from './draw';
import { hero } from './hero';
import { LETTER_SHAPES } from './letterShapes';
import { tile } from './letters';
import { type Decor, LIGHTS, type SceneLayout, scene } from './scene';

/** The loading scene: covers the screen and cuts off what sticks out. Logo, bar and text are the game's. */

export interface LoadingLayout {
  /**
   * Every y in a layout is in the beach's own units and runs down from its top. The skeleton
   * counts from the middle upwards, as height / 2 - y: the hero of UPRIGHT at 1165 comes to 812 -
   * 1165 = -353.
   */
  beach: SceneLayout;
  logo: { y: number; width: number };
  hero: { y: number; size: number };
  tiles: { y: number; size: number };
  bar: { y: number; width: number };
  text: { y: number };
}

const UPRIGHT_DECOR: readonly Decor[] = [
  { kind: 'cloud', x: 130, y: 215, size: 0.8 },
  { kind: 'cloud', x: 715, y: 175, size: 0.8 },
  { kind: 'hill', x: 720, size: 1 },
  { kind: 'hill', x: 70, size: 1.2 },
  { kind: 'palm', x: 62, y: 1180, height: 610, lean: -30 },
  { kind: 'palm', x: 775, y: 1170, height: 560, lean: 20, size: 0.95 },
  { kind: 'sailboat', x: 640, y: 1000, size: 0.85 },
  { kind: 'leaves', x: 8, y: 1600, size: 1 },
  { kind: 'leaves', x: 812, y: 1600, size: 1, mirrored: true },
];

export const UPRIGHT: LoadingLayout = {
  beach: { width: 820, height: 1624, horizon: 800, shore: 1085, light: LIGHTS.morning, decor: UPRIGHT_DECOR },
  logo: { y: 395, width: 670 },
  hero: { y: 1165, size: 1 },
  tiles: { y: 1245, size: 1.12 },
  // Low enough for the shortest screens, on which the picture is larger than the way between these places.
  bar: { y: 1440, width: 560 },
  text: { y: 1515 },
};

export const WIDE: LoadingLayout = {
  beach: { ...WIDE_SIZE, scale: 1, light: LIGHTS.morning, decor: [...WIDE_SKY, ...WIDE_PALMS] },
  logo: { y: 285, width: 620 },
  hero: { y: 885, size: 0.86 },
  tiles: { y: 950, size: 0.95 },
  bar: { y: 1150, width: 640 },
  text: { y: 1225 },
};

const SQUARE_DECOR: readonly Decor[] = [
  { kind: 'cloud', x: 330, y: 170, size: 0.9 },
  { kind: 'cloud', x: 1330, y: 240, size: 0.8 },
  { kind: 'hill', x: 1250, size: 0.88 },
  { kind: 'hill', x: 380, size: 1.4 },
  { kind: 'palm', x: 290, y: 980, height: 700, lean: -40, size: 1.2 },
  { kind: 'palm', x: 1390, y: 960, height: 640, lean: 50, size: 1.15 },
  { kind: 'sailboat', x: 1130, y: 690, size: 0.85 },
];

/**
 * The places of WIDE fit here too, since both beaches take their height from WIDE_SIZE. The spread
 * is shallow, so this beach replaces the wide one whole and names scale and light again; `width`
 * must follow WIDE_SIZE to win over it.
 */
export const SQUARE: LoadingLayout = {
  ...WIDE,
  beach: { ...WIDE_SIZE, width: 1660, scale: 1, light: LIGHTS.morning, decor: SQUARE_DECOR },
};

function rays(reach: number): string {
  const ray = (index: number) => {
    // The 22 rays share a full turn in steps of PI / 11, and each fills the first half of its
    // step, so rays and gaps are equally wide: ray 0 runs from 0 to about 8.2 degrees, ray 1 from
    // 16.4 to 24.5.
    const [from, to] = [(index * Math.PI) / 11, ((index + 0.5) * Math.PI) / 11];
    const corner = (angle: number) => `${round(reach * Math.cos(angle))} ${round(reach * Math.sin(angle))}`;
    return `M0 0L${corner(from)}L${corner(to)}Z`;
  };
  return `<path d="${Array.from({ length: 22 }, (_, index) => ray(index)).join('')}" fill="${glow('#FFF3B0/.5', '#FFF3B0/.22@.6', '#FFF3B0/0')}"/>`;
}

/**
 * Tilts of the tiles by index. A longer row needs more entries here and another middle than the 2
 * that the row below counts from.
 */
const TURNS = [-10, 5, 0, -6, 9];

function tileRow(): string {
  const tiles = LETTER_SHAPES.map((shape, index) => {
    const isNext = index === 2;
    const look = isNext ? { face: ['#FFEE9A', '#FFC93A'] as const, lip: '#D07C10' } : undefined;
    return at(
      { x: (index - 2) * 100, y: Math.abs(index - 2) * 5, turn: TURNS[index] },
      tile(look),
      `<path d="${shape}" fill="#562F21" transform="translate(0 -6)"/>`,
    );
  });
  return `<ellipse cy="52" rx="300" ry="13" fill="#B9834A" opacity=".35"/>${tiles.join('')}`;
}

/** What the game's loading scene neither moves nor adds by itself. */
export function loadingBeach(layout: LoadingLayout, front = '', scale = 1): string {
  const { beach, hero: stand, tiles } = layout;
  const x = beach.width / 2;
  const back = [
    at({ x, y: stand.y - 260 * stand.size }, rays(beach.height * 0.6)),
    at({ x, y: stand.y - 6, scale: stand.size }, '<ellipse rx="100" ry="11" fill="#B9834A" opacity=".45"/>'),
    at({ x, y: tiles.y, scale: tiles.size }, tileRow()),
  ].join('');
  // `scale` comes after the spread, so the argument replaces the layout's own scale even when it
  // is left at 1.
  return scene({ ...beach, scale }, { back, front });
}

/**
 * The page's first picture, before any script has come: Penna hops while the quill writes a line, again and again. What
 * moves is a picture of its own, since the browser moves whole pictures without the page's thread, which is busy then.
 */
export function loadingPage(): string {
  // page/loading.html holds this text word for word and a test compares the two, so a change here
  // or in a helper it draws with means writing that page anew.
  const length = 250;
  // The steps add up to the length: 5 x 42 + 40 = 250. Only the start follows `length`, so another
  // length needs other steps, or the line no longer ends at length / 2, where the quill is placed.
  const line = `M${-length / 2} 0q20 -18 42 0t42 0t42 0t42 0t42 0t40 0`;
  const layer = (shapes: string) => picture(360, 560, shapes, { x: -180, y: -320, width: 360, height: 560 });
  const drawLine = (color: string, width: number) =>
    at(
      { y: 208 },
      `<path d="${line}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round"/>`,
    );
  const shadow = at({ y: 150, scale: 0.9 }, '<ellipse rx="92" ry="10" fill="#3C2D19" opacity=".18"/>');
  return [
    '<div class="picture">',
    layer(shadow + drawLine('#FFFDF4', 17)),
    `<div class="penna">${layer(at({ y: 146, scale: 0.9 }, hero('happy')))}</div>`,
    `<div class="written"><div>${layer(drawLine('#9138BC', 9))}</div></div>`,
    `<div class="quill">${layer(at({ x: length / 2, y: 208 }, quill()))}</div>`,
    '</div>',
  ].join('');
}

/** Writes the bar full; the tip of its nib is at 0, 0. */
export function quill(): string {
  // The inner shift brings the nib's tip from y = 68 to the origin, so that the turn and the
  // halving leave it in place. QUILL is declared below, so nothing may call this while the module
  // is still loading.
  return at({ y: 4, turn: 24, scale: 0.5 }, at({ y: -68 }, QUILL));
}

const QUILL = [
  '<path d="M-3.5 36L-4.5 0H4.5L3.5 36Z" fill="#FFF1C9"/>',
  '<path d="M-8 34H8L7 46Q4 58 0 68Q-4 58 -7 46Z" fill="#F6B93A"/>',
  '<path d="M0 66V50" stroke="#A8620F" stroke-width="2.5" stroke-linecap="round"/>',
  '<path d="M0 8C-14 2 -26 -8 -30 -22L-22 -24C-34 -34 -40 -48 -39 -64L-29 -64C-40 -76 -42 -92 -37 -108L-27 -104C-32 -122 -24 -146 0 -166Z" fill="#1F8A5F"/>',
  '<path d="M0 8C14 2 26 -8 30 -22L22 -24C34 -34 40 -48 39 -64L29 -64C40 -76 42 -92 37 -108L27 -104C32 -122 24 -146 0 -166Z" fill="#47B86D"/>',
  '<path d="M0 34C-1 -20 -1 -90 0 -150" stroke="#D6F5B8" stroke-width="5" stroke-linecap="round" fill="none"/>',
].join('');
