/** Takes the picture of the README from the running game: map, level and an event side by side. */
import sharp from 'sharp';
import { closeGame, LAYOUTS, Player } from '../tests/Player';
import { root } from './paths';

const FILE = 'docs/front.webp';
const OPTIONS = 'coins=1250&ads.loading=no+fill';
/**
 * Pixels of the picture for each pixel of the page. `WIDTH` and `HEIGHT` include it, while `GAP`
 * and `CORNER` are already in pixels of the picture.
 */
const DENSITY = 2;
const WIDTH = LAYOUTS.upright.width * DENSITY;
const HEIGHT = LAYOUTS.upright.height * DENSITY;
const GAP = 48;
const CORNER = 56;
/** For what flies and fades after the screen has come free. */
const SETTLING_MS = 3000;

interface Screen {
  /** A "go to" entry of the panel. */
  destination: string;
  /**
   * Brings the game to the state that is to be seen; the picture is taken after it resolves and a
   * pause has passed.
   */
  arrange(player: Player): Promise<void>;
}

/**
 * Their order is that of the pictures from left to right. The first two start at the same
 * destination, but each gets a player of its own.
 */
const SCREENS: Screen[] = [
  { destination: 'both-races', arrange: (player) => player.isFree() },
  { destination: 'both-races', arrange: playHalfALevel },
  { destination: 'fishing', arrange: castSomeLines },
];

/** Ends with the finger on the wheel, in the middle of a word. */
async function playHalfALevel(player: Player): Promise<void> {
  await player.isFree();
  await player.taps('Level 32');
  const words = await player.waitFor('reads the board', () => eyes.listNextWords(), null);
  // `sort` works in place and `pop` takes the longest word out, so the loop below cannot join it.
  // Of 7 words 6 remain, and the 3 shortest are joined.
  const longest = words.sort((a, b) => a.length - b.length).pop()!;
  for (const word of words.slice(0, words.length >> 1)) await player.joins(word);
  await player.isFree();
  const [first, ...others] = await player.waitFor(
    'finds the letters',
    (word) => eyes.findLetters(word),
    longest,
  );
  const { mouse } = player.page;
  await mouse.move(first!.x, first!.y);
  // No `mouse.up` follows, as letting go would end the stroke before the picture is taken.
  await mouse.down();
  // Steps in between let the page see a movement across the wheel and not a jump from letter to
  // letter.
  for (const { x, y } of others) await mouse.move(x, y, { steps: 4 });
}

async function castSomeLines(player: Player): Promise<void> {
  for (const cell of ['cell_0_0', 'cell_2_1', 'cell_1_3', 'cell_3_2']) await player.taps(cell);
}

async function shoot({ destination, arrange }: Screen): Promise<Buffer> {
  const player = await Player.create({ density: DENSITY });
  await player.page.goto(`${player.game.url}?goto=${destination}&${OPTIONS}`);
  await arrange(player);
  await player.page.waitForTimeout(SETTLING_MS);
  const shot = await player.page.screenshot();
  await player.close();
  // The outline serves as a mask: `dest-in` keeps the screenshot where the rectangle is opaque, so
  // the corners turn transparent. PNG carries that transparency on to the final picture.
  const outline = `<svg width="${WIDTH}" height="${HEIGHT}"><rect width="100%" height="100%" rx="${CORNER}"/></svg>`;
  return sharp(shot)
    .composite([{ input: Buffer.from(outline), blend: 'dest-in' }])
    .png()
    .toBuffer();
}

const shots: Buffer[] = [];
for (const screen of SCREENS) shots.push(await shoot(screen));
// Only after the last shot, since each one opens its page at the address of the game.
await closeGame();

/**
 * Three screens take three widths and two gaps: the last gap is taken off again, as nothing stands
 * to its right.
 */
const width = shots.length * (WIDTH + GAP) - GAP;
await sharp({ create: { width, height: HEIGHT, channels: 4, background: 'transparent' } })
  .composite(shots.map((input, index) => ({ input, left: index * (WIDTH + GAP), top: 0 })))
  .webp({ quality: 85 })
  .toFile(root + FILE);
console.log(`${FILE} is ready`);
