import { bundles } from '../../bundles/catalogue';
import type { ManifestMeta } from '../../bundles/manifest';
import type { SpriteFrame } from '../../bundles/SpriteFrame';
import type { FontStyle } from '../styles/fonts';
import { sizedRecords } from '../styles/scaling';
import { defineUiStyles } from '../styles/styles';

export const IMAGE_FONT_STYLE = defineUiStyles('ImageFont', {
  SKIP_RESOLUTION: {
    /** How far the digits of a folder reach below the baseline, as a part of their size. */
    DESCENTS: { 'fonts/custom/custom_digits': 0.15 } as Record<string, number>,
  },
  /** Between two glyphs, by folder: their pictures have room around them for the outline. */
  lettersOffset: { default: -4 } as Record<string, number>,
  /** Between groups of three digits, for a font of so many points. */
  thousandsOffset: 6,
  thousandsFontSize: 41,
});

/** What a character is called in the names of its pictures, where that isn't the character itself. */
export const LETTERS_MAP: Record<string, string> = {
  '/': 'slash',
  '+': 'plus',
  '-': 'minus',
  ':': 'colon',
  '#': 'sharp',
  '.': 'point',
  ' ': 'space',
  '[': 'left_square_bracket',
  ']': 'right_square_bracket',
  '*': 'asterisk',
  '%': 'percent',
};

/** The drawn glyphs of one bundle: a family in one size. */
export interface FontRecord {
  bundle: string;
  name: string;
  size: number;
  /** Stands in the names of the pictures, so it is never scaled. */
  originalSize: number;
  descent: number;
  lettersOffset: number;
  /** Once measured. */
  zeroLetterWidth?: number;
}

const DEFAULT_NAME = 'default';

let records: FontRecord[] | undefined;

/** One record for each bundle with a font, made on first use. */
export function listFonts(): readonly FontRecord[] {
  records ??= Object.entries(bundles).flatMap(([bundle, { meta }]) => {
    const font = meta.font as ManifestMeta['font'];
    if (!font) return [];
    const { name, size } = font;
    const folder = font.folder.replace(/\/\d+pt/, '');
    const { SKIP_RESOLUTION, lettersOffset } = IMAGE_FONT_STYLE;
    return {
      bundle,
      name,
      size,
      originalSize: size,
      descent: SKIP_RESOLUTION.DESCENTS[folder] ?? 0,
      lettersOffset: lettersOffset[folder] ?? lettersOffset.default!,
    };
  });
  return records;
}

sizedRecords.push(listFonts);

export function findGlyph(font: FontRecord, letter: string): SpriteFrame | undefined {
  return bundles[font.bundle]?.frames[`${font.name}${font.originalSize}pt_${LETTERS_MAP[letter] ?? letter}`];
}

export function hasGlyphs(font: FontRecord, text: string): boolean {
  return Boolean(bundles[font.bundle]?.isLoaded()) && [...text].every((letter) => findGlyph(font, letter));
}

export function listFamily({ name = DEFAULT_NAME }: FontStyle): readonly FontRecord[] {
  return listFonts().filter((font) => font.name === name);
}

/**
 * The family's font whose size is nearest. Only one that can show the whole text now will do; when none can, any of the
 * family, so that the place is kept.
 */
export function chooseFont(style: FontStyle, text: string): FontRecord {
  const family = listFamily(style);
  const usable = family.filter((font) => hasGlyphs(font, text));
  const distance = ({ size }: FontRecord) => Math.abs(1 - style.size / size);
  const fonts = usable.length ? usable : family;
  if (!fonts.length) throw new Error('No image font');
  return fonts.reduce((best, font) => (distance(font) < distance(best) ? font : best));
}
