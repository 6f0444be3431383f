/*
 * Puts together a poster: sky, sea and sand in the light of the chosen game, two palms, four
 * figures and the title, all cut to a rounded frame. The key of the game selects the looks here
 * and the titles in the imported JSON, so a new game needs an entry in both.
 */
import games from '../bundles/social/crosspromo/crosspromo_json.json';
import { CANDY } from './colours';
import { at, fade, picture, plate } from './draw';
import { thing } from './drawing';
import { palm } from './palms';
import { LIGHTS } from './scene';

/**
 * Everything is placed from the middle, so x runs from -590 to 590 and y from -256 to 256. The
 * path of the sand has these numbers written out and must change with them.
 */
const WIDTH = 1180;
const HEIGHT = 512;

/**
 * Each cast names four figures, one for each of PLACES and in the same order; the `!` in poster()
 * relies on that. The first and last stand outermost and are the large ones.
 */
const POSTERS = {
  brimlow: { light: LIGHTS.noon, edge: CANDY.blue.lip, cast: ['octopus', 'fish', 'crab', 'turtle'] },
  quillery: {
    light: LIGHTS.morning,
    edge: CANDY.lagoon.lip,
    cast: ['parrot', 'shell', 'hibiscus', 'island'],
  },
  quonder: { light: LIGHTS.dusk, edge: CANDY.purple.lip, cast: ['owl', 'compass', 'book', 'fox'] },
  tazzlet: { light: LIGHTS.golden, edge: CANDY.wood.lip, cast: ['panda', 'frog', 'cat', 'dog'] },
};

const PLACES = [
  { x: -410, y: 85, size: 260, turn: -6 },
  { x: -225, y: 150, size: 150, turn: 8 },
  { x: 225, y: 150, size: 150, turn: -8 },
  { x: 410, y: 85, size: 260, turn: 6 },
];

/** The picture of one of the maker's games: the others, and this one for them. The middle of its lower edge stays free for a button. */
export function poster(game: keyof typeof POSTERS, language: 'en' | 'ru'): string {
  const { light, edge, cast } = POSTERS[game];
  const type =
    'y="-70" text-anchor="middle" font-family="M PLUS Rounded 1c" font-weight="800" font-size="108"';
  const title = (paint: string) => `<text ${type} ${paint}>${games[game].titles[language]}</text>`;
  const outline = title(`fill="${edge}" stroke="${edge}" stroke-width="22" stroke-linejoin="round"`);
  // Serves as clip and as border. At 1168 by 500 it leaves room for the border of 10, half of
  // which lies outside: 1178 by 510 still fits the picture.
  const frame = (paint: string) => plate(0, 0, WIDTH - 12, HEIGHT - 12, 48, paint);
  // Sky and sea overlap between y 10 and 20, so no seam shows. The title comes last, in three
  // layers: its outline 8 lower as a shadow, the outline again, and the white letters.
  const shapes = [
    plate(0, -120, WIDTH, 280, 0, `fill="${fade(...light.sky)}"`),
    plate(0, 90, WIDTH, 160, 0, `fill="${fade(...light.sea)}"`),
    `<path d="M-590 120Q0 60 590 120V256H-590Z" fill="${fade(...light.sand)}" stroke="${light.foam}" stroke-width="10"/>`,
    at({ x: -560, y: 170, scale: 0.6 }, palm(560, 40)),
    at({ x: 560, y: 170, scale: [-0.6, 0.6] }, palm(560, 40)),
    ...PLACES.map(({ size, ...place }, index) => at(place, thing(cast[index]!, size))),
    at({ y: 8 }, outline) + outline + title('fill="#FFFFFF"'),
  ];
  const inside = `<clipPath id="frame">${frame('')}</clipPath><g clip-path="url(#frame)">${shapes.join('')}</g>`;
  return picture(WIDTH, HEIGHT, inside + frame(`fill="none" stroke="${edge}" stroke-width="10"`));
}
