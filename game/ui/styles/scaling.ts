import { isObject } from '../../core/records';
import { vandrel } from '../../vandrel';
import { styles } from './styles';

/** Factors, angles, times, counts and orders: never scaled, and records under them are not entered. */
export const stableKeys: readonly string[] = `
  SKIP_RESOLUTION originalSize descent verticalAlignment opacity color scale9 parent scale minScale
  maxScale iconScale iconMinHeight iconMaxHeight rotation baseScale zoomScale mobileScale innerScale
  squareScale verticalScale zoom scaleX scaleY anchorX anchorY anchorPoint zIndex zOrder SIDEBAR_WIDTH
  MIN_SIDEBAR_X duration delay idleDelay type hideDirection number dialogueStages skew anchor factorX
  factorY smallMargin threshold timeScale timeout fadeIn columns align patternSize tilesInRow
  windowPadding hiddenSlots
`
  .trim()
  .split(/\s+/);

const stable = new Set(stableKeys);

type Table = Record<string, unknown>;

/** Records outside the tables that hold sizes too: whoever owns some adds a function that lists them. */
export const sizedRecords: (() => readonly unknown[])[] = [];

export function needUpdateSizes(_holder: object, key: string, value: unknown): boolean {
  if (stable.has(key)) return false;
  if (isObject(value)) return !isColor(value) && !isResource(value);
  // The direction of a layout is a number, that of a shadow a size.
  return key !== 'direction';
}

export function scaleSizes(roots: readonly unknown[], factor: number): void {
  // A preset that many fonts share is scaled once.
  const visited = new Set<unknown>();
  function visit(holder: unknown): void {
    if (!isObject(holder) || visited.has(holder)) return;
    visited.add(holder);
    for (const key of Object.keys(holder)) {
      const value = holder[key];
      if (typeof value !== 'number') {
        if (isObject(value) && needUpdateSizes(holder, key, value)) visit(value);
      } else if (!Array.isArray(holder) && needUpdateSizes(holder, key, value)) {
        holder[key] = Math.round(value * factor);
      }
    }
  }
  roots.forEach(visit);
}

export function scaleStyles<T extends object>(table: T): T {
  scaleSizes([table], vandrel.resolutionScale);
  return table;
}

/** Fits all tables to the chosen resolution, once in a run. */
export function updateSizes(factor: number): void {
  if (styles.isUpdated) return;
  scaleSizes([styles, ...sizedRecords.flatMap((list) => list())], factor);
  styles.isUpdated = true;
}

function isColor(value: Table): boolean {
  return typeof value.r === 'number' && typeof value.g === 'number' && typeof value.b === 'number';
}

function isResource(value: Table): boolean {
  return 'bundleName' in value && 'key' in value;
}
