import { type FrameHandle, type Node, type Texture, textureCache } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';

/** One picture for a token; the nominal size is that of the font beside which it was drawn. */
export interface IconCandidate {
  name: string;
  bundle: string;
  size: number;
}

const SMALL = 'buttons_inlined_icons';
const BIG = 'big_buttons';

/** What stands in a text for a small picture. */
export const ICONS: Record<string, readonly IconCandidate[]> = {
  $$: [
    { name: 'gold_icon_png', bundle: SMALL, size: 50 },
    { name: 'big_gold_icon_png', bundle: BIG, size: 90 },
  ],
  '@@': [
    { name: 'coin_icon_png', bundle: SMALL, size: 50 },
    { name: 'big_coin_icon_png', bundle: BIG, size: 90 },
  ],
  '##': [
    { name: 'small_ad_icon_png', bundle: SMALL, size: 30 },
    { name: 'ad_icon_png', bundle: SMALL, size: 50 },
    { name: 'big_ad_icon_png', bundle: BIG, size: 90 },
  ],
  '%%': [{ name: 'energy_icon_png', bundle: SMALL, size: 50 }],
  '^^': [{ name: 'instant_worker_icon_png', bundle: SMALL, size: 50 }],
  '++': [{ name: 'wand_icon_png', bundle: SMALL, size: 50 }],
  '--': [{ name: 'worker_icon_png', bundle: SMALL, size: 50 }],
  '>>': [{ name: 'speedup_icon_png', bundle: SMALL, size: 50 }],
  '<<': [{ name: 'feed_icon_png', bundle: SMALL, size: 50 }],
};

/** For callers that build a text with the icon of a reward. */
export const ICONS_BY_NAME: Record<string, string> = {
  rubies: '$$',
  hard: '$$',
  gold: '$$',
  coins: '@@',
  soft: '@@',
  energy: '%%',
  wands: '++',
  speedup: '>>',
  ads: '##',
};

export type CustomIcons = Record<string, FrameHandle | Node>;

export interface CurrencyIcon {
  currency: string;
  /** A frame, or the address of a picture. */
  readonly url: FrameHandle | string | undefined;
  size?: number;
}

/** Signs of price currencies that fonts lack, by token. The shop fills it. */
export const CURRENCY_ICONS: Record<string, CurrencyIcon> = {};

export function findCurrencyIcon(token: string): FrameHandle | Texture | undefined {
  const url = CURRENCY_ICONS[token]?.url;
  return typeof url === 'string' ? textureCache.get(url) : url;
}

export function findImage({ name, bundle }: IconCandidate): FrameHandle | undefined {
  return vandrel.skins.getSlot(name as `${string}_png`) ?? bundles[bundle]?.frames[name];
}

/** The picture whose nominal size is nearest to the font's, of those that are loaded. */
export function findIcon(token: string, fontSize: number): FrameHandle | undefined {
  let best: FrameHandle | undefined;
  let bestDistance = Number.POSITIVE_INFINITY;
  for (const candidate of ICONS[token] ?? []) {
    const distance = Math.abs(1 - fontSize / candidate.size);
    if (distance >= bestDistance || !vandrel.bundleLoader.isLoaded(candidate.bundle)) continue;
    const image = findImage(candidate);
    if (!image) continue;
    best = image;
    bestDistance = distance;
  }
  return best;
}

/** Texts, tokens and single blanks, in order: "Buy for $$50" gives "Buy for", " ", "$$", "50". */
export function splitString(text: string, tokens: readonly string[]): string[] {
  const line = text.trim().replace(/\s+/, ' ');
  const pieces: string[] = [];
  let position = 0;
  for (;;) {
    let next = -1;
    let found = '';
    for (const token of tokens) {
      const start = line.indexOf(token, position);
      if (start < 0 || (next >= 0 && start >= next)) continue;
      next = start;
      found = token;
      if (start === position) break;
    }
    pieces.push(...splitBlanks(next < 0 ? line.slice(position) : line.slice(position, next)));
    if (next < 0) return pieces;
    pieces.push(found);
    position = next + found.length;
  }
}

function splitBlanks(piece: string): string[] {
  if (piece.length < 2) return piece ? [piece] : [];
  const text = piece.trim();
  const pieces = text ? [text] : [];
  if (/^\s/.test(piece)) pieces.unshift(' ');
  if (/\s$/.test(piece) && text) pieces.push(' ');
  return pieces;
}
