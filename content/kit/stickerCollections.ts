/*
 * Turns a table of collections into finished sticker pictures. A row is found by its index and a
 * thing by its place in the row's list of names, so the order in both is part of the data: moving
 * an entry changes which picture a number stands for. A sticker is built in layers, from the
 * coloured ground over a faint white pattern to the image of the thing. One sticker can be drawn
 * alone at another size, or the nine of a collection together under the names that their bundle
 * uses.
 */
import { at, fade, picture, plate } from './draw';

/**
 * What the forty collections show. The things are small PNGs in `stickers/`: as drawings, with their hundreds of blurs,
 * they would cost every first build a minute. Their names stand in the texts of the bundle "sticker".
 */

const SIZE = { width: 156, height: 146 };
/**
 * The longest side at which a thing is shown. On a sticker of the usual size it leaves 16 free at
 * the left and right and 11 above and below.
 */
const THING = 124;

/**
 * Seven places around the middle, each with a size, handed to `shape` one by one. They are chosen
 * for the usual size: even the largest, 11 at 56, 50, stays inside the edges at 78 and 73 as a
 * bubble of radius 14.3 or as a star that reaches 16.5.
 */
const dots = (shape: (x: number, y: number, size: number) => string) =>
  [
    [-58, -50, 9],
    [60, -44, 6],
    [-62, 36, 6],
    [56, 50, 11],
    [30, -62, 4],
    [-34, 60, 4],
    [68, 4, 4],
  ]
    .map(([x, y, size]) => shape(x!, y!, size!))
    .join('');

/**
 * White shapes for the ground, around 0, 0. They name no fill, since the group in `drawSticker`
 * gives them their colour and faintness. Most run past the edge and rely on the clip there: a ray
 * is 120 long, while a corner of the usual sticker is about 107 away. Hills and waves end at 80 to
 * each side and below, so a sticker wider or higher than 160 would show where they stop. The two
 * waves overlap, and the lower one looks denser because both are partly transparent.
 */
const PATTERNS = {
  bubbles: dots((x, y, size) => `<circle cx="${x}" cy="${y}" r="${size * 1.3}"/>`),
  stars: dots((x, y, size) =>
    at({ x, y, scale: size / 8 }, '<path d="M0 -12Q2 -2 12 0Q2 2 0 12Q-2 2 -12 0Q-2 -2 0 -12Z"/>'),
  ),
  rays: Array.from({ length: 10 }, (_, ray) => at({ turn: ray * 36 }, '<path d="M0 0L-18 -120H18Z"/>')).join(
    '',
  ),
  stripes: [-96, -48, 0, 48, 96].map((x) => at({ x, turn: 30 }, plate(0, 0, 20, 240, 0, ''))).join(''),
  hills: '<path d="M-80 34Q-30 4 20 36T80 26V80H-80Z"/><circle cx="54" cy="-48" r="15"/>',
  waves: [22, 48]
    .map((y) => `<path d="M-80 ${y}q20 -14 40 0t40 0t40 0t40 0V80H-80Z" opacity=".7"/>`)
    .join(''),
};

/** The ground from top to bottom, its pattern, and the nine things, the rare ones first. */
const COLLECTIONS: [top: string, bottom: string, pattern: keyof typeof PATTERNS, things: string][] = [
  [
    '#7FE3E0',
    '#2AA6C6',
    'bubbles',
    'octopus tropical-fish turtle crab coral spiral-shell jellyfish blowfish shrimp',
  ],
  [
    '#C9F5D9',
    '#6CCFA0',
    'rays',
    'pineapple mango coconut banana watermelon kiwi-fruit melon lemon tangerine',
  ],
  ['#DDF5A8', '#7CC862', 'hills', 'tiger parrot sloth gorilla orangutan monkey leopard snake crocodile'],
  [
    '#BDEBFF',
    '#FFE9B0',
    'waves',
    'desert-island beach-with-umbrella water-wave sunglasses thong-sandal bikini diving-mask palm-tree tropical-drink',
  ],
  [
    '#F1FBDD',
    '#B4E3A0',
    'bubbles',
    'hibiscus lotus bouquet rose sunflower tulip cherry-blossom hyacinth blossom',
  ],
  ['#AEE4FA', '#A5DB78', 'hills', 'horse cow tractor pig ewe goat rooster donkey hatching-chick'],
  [
    '#FFD9E8',
    '#F59BC0',
    'stripes',
    'birthday-cake shortcake cupcake soft-ice-cream doughnut lollipop candy chocolate-bar custard',
  ],
  ['#D0EEFC', '#6DB8EC', 'rays', 'peacock flamingo swan eagle owl dove duck goose turkey'],
  ['#DCC8F7', '#9E7BDB', 'waves', 'saxophone violin guitar accordion trumpet banjo drum maracas flute'],
  [
    '#5B54B8',
    '#26246B',
    'stars',
    'rocket ringed-planet flying-saucer comet milky-way satellite telescope crescent-moon globe-showing-europe-africa',
  ],
  [
    '#FFF0B8',
    '#F7BE6A',
    'hills',
    'lion elephant giraffe zebra rhinoceros hippopotamus water-buffalo camel lizard',
  ],
  [
    '#FFF3D6',
    '#E8C590',
    'stripes',
    'tomato carrot eggplant ear-of-corn bell-pepper broccoli cucumber onion potato',
  ],
  ['#C4EBC0', '#58B383', 'hills', 'fox deer bear wolf hedgehog raccoon chipmunk badger boar'],
  [
    '#D5F4FF',
    '#78C8EE',
    'waves',
    'sailboat passenger-ship whale dolphin anchor ring-buoy speedboat canoe fishing-pole',
  ],
  [
    '#C6E9FA',
    '#84BFE8',
    'stripes',
    'pancakes waffle croissant cooking hot-beverage bread bacon honey-pot glass-of-milk',
  ],
  ['#F6FBC4', '#BFE27A', 'bubbles', 'butterfly lady-beetle honeybee snail ant bug beetle cricket worm'],
  [
    '#9FE28A',
    '#3FAE5E',
    'stripes',
    'soccer-ball basketball tennis volleyball baseball rugby-football ping-pong bowling badminton',
  ],
  [
    '#6CC0F2',
    '#3580D0',
    'rays',
    'rainbow sun tornado cloud-with-lightning-and-rain cloud cloud-with-rain umbrella thermometer wind-face',
  ],
  [
    '#FFF3A8',
    '#FFD060',
    'bubbles',
    'teddy-bear nesting-dolls kite yo-yo puzzle-piece game-die water-pistol video-game chess-pawn',
  ],
  ['#F3CFF5', '#B583E0', 'stars', 'unicorn dragon castle crystal-ball crown magic-wand frog shield scroll'],
  ['#FFF6D0', '#C5E596', 'rays', 'cherries strawberry peach grapes red-apple pear blueberries olive basket'],
  ['#D2F5EC', '#7FCFC4', 'bubbles', 'dog cat rabbit hamster poodle mouse fish paw-prints bird'],
  [
    '#D4F0F5',
    '#86BCCF',
    'hills',
    'racing-car fire-engine motorcycle bus taxi ambulance motor-scooter bicycle delivery-truck',
  ],
  [
    '#A8EDE0',
    '#45BDB0',
    'stripes',
    'pizza hamburger taco french-fries hot-dog sandwich burrito pretzel cup-with-straw',
  ],
  ['#8FB8F0', '#4C6FC4', 'stars', 'snowman christmas-tree snowflake sled skis ice-skate scarf gloves coat'],
  [
    '#FFE3B0',
    '#9CCB8E',
    'hills',
    'tent fire compass world-map backpack hiking-boot flashlight wood evergreen-tree',
  ],
  [
    '#FFE6E0',
    '#F7A9A8',
    'rays',
    'mount-fuji japanese-castle sushi kimono shinto-shrine bento-box steaming-bowl rice-ball red-paper-lantern',
  ],
  [
    '#FFF1C2',
    '#FFC58A',
    'rays',
    'ferris-wheel carousel-horse roller-coaster circus-tent popcorn admission-tickets balloon bullseye shaved-ice',
  ],
  [
    '#F6E6FA',
    '#D4B3EA',
    'stripes',
    'dress top-hat high-heeled-shoe womans-hat handbag jeans t-shirt necktie socks',
  ],
  [
    '#2F9DB0',
    '#0F5468',
    'rays',
    'gem-stone ring amphora trophy old-key coin money-bag hourglass-done oyster',
  ],
  [
    '#A6E3F0',
    '#58A9CF',
    'stars',
    'polar-bear penguin seal moose otter beaver bison snow-capped-mountain ice',
  ],
  [
    '#FBE6BE',
    '#E5B273',
    'waves',
    'toolbox hammer carpentry-saw axe wrench screwdriver nut-and-bolt ladder brick',
  ],
  [
    '#8AD4F7',
    '#FFDDB8',
    'hills',
    'airplane locomotive helicopter statue-of-liberty luggage camera hotel mountain-cableway parachute',
  ],
  [
    '#7CC9A8',
    '#2F8A70',
    'stripes',
    'graduation-cap school books abacus pencil triangular-ruler paperclip notebook bell',
  ],
  [
    '#FFF2D2',
    '#F5C98A',
    'waves',
    'maple-leaf jack-o-lantern mushroom chestnut fallen-leaf pie sheaf-of-rice teapot candle',
  ],
  [
    '#E0F8EE',
    '#9ADBD0',
    'waves',
    'artist-palette framed-picture yarn paintbrush crayon thread sewing-needle scissors fountain-pen',
  ],
  [
    '#A868D8',
    '#5E2E9E',
    'stars',
    'fireworks mirror-ball party-popper wrapped-gift confetti-ball sparkler clinking-glasses microphone ribbon',
  ],
  [
    '#A9C4F5',
    '#6783D8',
    'bubbles',
    'microscope dna alembic test-tube magnet petri-dish lab-coat light-bulb battery',
  ],
  [
    '#FFEBD6',
    '#F2BFA0',
    'stripes',
    'house-with-garden couch-and-lamp bathtub bed potted-plant alarm-clock chair television broom',
  ],
  ['#FFD9A0', '#F0946A', 'hills', 't-rex sauropod mammoth dodo volcano moai bone bow-and-arrow boomerang'],
];

/**
 * Counted from the table, so a new row is included by itself. Valid indexes run from 0 to one less
 * than this.
 */
export const COLLECTIONS_AMOUNT = COLLECTIONS.length;

/** A thing on its collection's ground. For the pictures of a bundle, from whose folder the path counts. */
export function drawSticker(
  collection: number,
  place: number,
  { width, height } = SIZE,
  radius = 17,
): string {
  // The index has to be that of a row: the exclamation mark only quiets the type check, and taking
  // apart a missing row throws.
  const [top, bottom, pattern, things] = COLLECTIONS[collection]!;
  // Several stickers may end up in one SVG document, where an id counts for the whole of it. With
  // collection and place in the name, as in `sticker-3-0`, each one finds its own clip. The same
  // sticker drawn twice in one document shares the id, so both should have the same size and
  // radius.
  const clip = `sticker-${collection}-${place}`;
  // The smallest of three limits, so that the thing fits its ground and is never shown larger than
  // `THING`. At 156 by 146 they are 124, 124.1 and 147.5, which gives 124. At 100 by 100 they are
  // 124, 85 and 91.5, so the height decides and gives 85.
  const size = Math.min(THING, height * 0.85, width - radius / 2);
  // Names are parted by exactly one space, since a second one would count as an empty name and
  // shift all that follow. Place 2 of collection 0 gives `turtle.png`. The name must match the
  // PNG's file name, and `place` must lie within the list, because nothing here checks it.
  const file = `../../../kit/stickers/${things.split(' ')[place]}.png`;
  return [
    `<clipPath id="${clip}">${plate(0, 0, width, height, radius, '')}</clipPath>`,
    plate(0, 0, width, height, radius, `fill="${fade(top, bottom)}"`),
    `<g clip-path="url(#${clip})" fill="#FFFFFF" opacity=".26">${PATTERNS[pattern]}</g>`,
    `<image href="${file}" x="${-size / 2}" y="${-size / 2}" width="${size}" height="${size}"/>`,
  ].join('');
}

/** The pictures of the bundle "collection_<index>". */
export function drawCollection(index: number): Record<string, string> {
  // Picture and sticker take their measures from the same `SIZE`, so the ground fills the picture
  // and only its rounded corners stay open.
  const draw = (place: number) => picture(SIZE.width, SIZE.height, drawSticker(index, place));
  // Places run from 0 to 8, so a row needs nine names. The keys, `sticker_0_png` to
  // `sticker_8_png`, are the same for every collection and don't tell which one they belong to:
  // results of two calls must not be merged into one record, or the later would replace the
  // earlier.
  return Object.fromEntries(Array.from({ length: 9 }, (_, place) => [`sticker_${place}_png`, draw(place)]));
}
