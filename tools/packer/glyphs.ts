import { lettering } from './typeface';

/** What a bundle with `font` in its `meta` says about its glyphs. */
export interface GlyphFont {
  name: string;
  size: number;
  /** Width of the edge, as part of the size; it shows the background darker, whatever colour the text has. */
  outline?: number;
}

const NAMES: Record<string, string> = {
  '*': 'asterisk',
  ':': 'colon',
  '-': 'minus',
  '%': 'percent',
  '+': 'plus',
  '.': 'point',
  '/': 'slash',
  ' ': 'space',
  x: 'x',
};
/** Height of the digits, as part of the size. */
const HEIGHT = 0.75;
/** Translucent black shows whatever lies behind as a darker shade of itself. */
const EDGE_COLOUR = 'fill="#000" stroke="#000" stroke-opacity=".38" fill-opacity=".38"';

/** The pictures of one font: white, to be tinted, with the baseline at their lower edge. */
export function drawGlyphs({ name, size, outline = 0 }: GlyphFont): Record<string, string> {
  const edge = Math.ceil(size * outline);
  const height = Math.ceil(size * HEIGHT) + 2 * edge;
  const key = (glyph: string) => `${name}${size}pt_${glyph}`;
  const draw = (text: string) => {
    const { width: advance } = lettering(text, size, 0, 0);
    // The widget rounds widths to even numbers; a picture that has one already stays sharp.
    const width = 2 * Math.ceil((advance + 2 * edge) / 2);
    const { markup, transform } = lettering(text, size, (width - advance) / 2, height - edge);
    const unit = Number(/scale\((\S+)/.exec(transform)![1]);
    const shadow = edge
      ? `<g transform="${transform}" ${EDGE_COLOUR} stroke-width="${(2 * edge) / unit}" stroke-linejoin="round">${markup}</g>`
      : '';
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${shadow}<g transform="${transform}" fill="#fff">${markup}</g></svg>`;
  };
  const empty = (part: number) => {
    const width = 2 * Math.round((size * part) / 2);
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`;
  };
  const digits = Array.from({ length: 10 }, (_, digit): [string, string] => [
    key(`${digit}`),
    draw(`${digit}`),
  ]);
  const signs = Object.entries(NAMES)
    .filter(([text]) => text !== ' ')
    .map(([text, glyph]): [string, string] => [key(glyph), draw(text)]);
  return Object.fromEntries([
    ...digits,
    ...signs,
    [key('space'), empty(0.3)],
    [key('short_space'), empty(0.15)],
  ]);
}
