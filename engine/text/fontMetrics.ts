import { hooks } from '../hooks';
import { changes } from '../scene/changes';

export interface FontMetrics {
  /** Pixels above and below the baseline at the measured size. */
  readonly ascent: number;
  readonly descent: number;
}

/** Reaches as high and as low as the letters of any language of the game. */
export const METRICS_STRING = '|ÉÅÇعر';
export const BASELINE_SYMBOL = 'M';

type Context = CanvasRenderingContext2D;
let context: Context | undefined;
const cache = new Map<string, FontMetrics>();
let reported = false;

/**
 * Grows whenever a web font has arrived. What was measured before was measured on the browser's substitute, so
 * labels lay their text out again.
 */
export const fonts = { generation: 0 };

function getContext(): Context {
  if (context) return context;
  context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
  document.fonts?.addEventListener('loadingdone', () => {
    cache.clear();
    measuredFont = '';
    fonts.generation++;
    changes.transforms = true;
    changes.picture = true;
  });
  return context;
}

let measuredFont = '';
let measuredText = '';
let measuredWidth = 0;
export function measureText(font: string, text: string): number {
  // A line that fits is measured once to see that, and again for the width of its label.
  if (font === measuredFont && text === measuredText) return measuredWidth;
  const measuring = getContext();
  // Setting a font makes the browser parse it, also when it is the same again.
  if (font !== measuredFont) {
    measuring.font = font;
    measuredFont = font;
  }
  measuredWidth = measuring.measureText(text).width;
  measuredText = text;
  // A canvas that never draws keeps the shapes of all texts that it has ever measured.
  measuring.clearRect(0, 0, 1, 1);
  return measuredWidth;
}

function canvasFont(name: string, size: number): string {
  return `${size}px '${name}'`;
}

/** Never fails: a font that can't be measured gets the proportions of an ordinary one. */
export function getFontProperties(font: string, size?: number): FontMetrics {
  try {
    return measureFont(font, size);
  } catch (error) {
    if (!reported) {
      reported = true;
      const { message } = error as Error;
      hooks.reportError(new Error(`__getFontProperties failed for ${font} ${size}: ${message}`));
    }
    return guess(size);
  }
}

function guess(size = 0): FontMetrics {
  return { ascent: Math.round(1.06 * size), descent: Math.round(0.3 * size) };
}

/**
 * A font is measured at one size only: the letters of `METRICS_STRING` come from several fonts, whose search takes a
 * slow phone milliseconds for each size.
 */
const MEASURED_SIZE = 100;

function measureFont(name: string, size?: number): FontMetrics {
  const key = size === undefined ? name : `${name}.${size}`;
  const known = cache.get(key);
  if (known) return known;
  if (size !== undefined && size !== MEASURED_SIZE) {
    const { ascent, descent } = measureFont(name, MEASURED_SIZE);
    const ratio = size / MEASURED_SIZE;
    const metrics = { ascent: ascent * ratio, descent: descent * ratio };
    if (cache.has(`${name}.${MEASURED_SIZE}`)) cache.set(key, metrics);
    return metrics;
  }
  const measuring = getContext();
  measuredFont = '';
  measuring.font = size === undefined ? name : canvasFont(name, size);
  const text = METRICS_STRING + BASELINE_SYMBOL;
  const { actualBoundingBoxAscent: ascent, actualBoundingBoxDescent: descent } = measuring.measureText(text);
  const metrics = ascent && descent ? { ascent, descent } : scanPixels(measuring, text);
  // Without a width the font is not there yet: measured again the next time.
  if (!metrics) return guess(size);
  cache.set(key, metrics);
  return metrics;
}

/** For browsers that tell widths only: draws the text and looks how far up and down it reaches. */
function scanPixels(measuring: Context, text: string): FontMetrics | undefined {
  const { font } = measuring;
  const emWidth = measuring.measureText(BASELINE_SYMBOL).width;
  const width = Math.ceil(measuring.measureText(text).width);
  const height = Math.ceil(2 * emWidth);
  const baseline = Math.ceil(1.4 * emWidth);
  if (!width || !height) return undefined;
  measuring.canvas.width = width;
  measuring.canvas.height = height;
  measuring.fillStyle = '#f00';
  measuring.fillRect(0, 0, width, height);
  // Resizing the canvas has reset the font.
  measuring.font = font;
  measuring.fillStyle = '#000';
  measuring.textBaseline = 'alphabetic';
  measuring.fillText(text, 0, baseline);
  const { data } = measuring.getImageData(0, 0, width, height);
  const isInked = (row: number) => {
    for (let at = row * width * 4, end = at + width * 4; at < end; at += 4) if (data[at] !== 255) return true;
    return false;
  };
  let top = 0;
  while (top < baseline && !isInked(top)) top++;
  let bottom = height;
  while (bottom > baseline && !isInked(bottom - 1)) bottom--;
  return { ascent: baseline - top, descent: bottom - baseline };
}
