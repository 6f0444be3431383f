import { type Color, Node } from '#engine';
import { throwAsync } from '../core/errors';
import { vandrel } from '../vandrel';
import { Bundle } from './Bundle';
import { VirtualResource } from './VirtualResource';

/** The marks `fnt` (a font) and `tmplt` (a template) make a record a unit: shared by copies and replaced whole. */
type Table = Record<string, unknown>;

/** A resource's handle is one value, never merged into a record. */
const isRecord = (value: unknown): value is Table =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof VirtualResource);

function isColor(value: unknown): value is Color & Table {
  return isRecord(value) && 'r' in value && 'g' in value && 'b' in value;
}

const isUnit = (value: unknown) => isRecord(value) && (isColor(value) || Boolean(value.fnt || value.tmplt));

export function clone<T>(value: T, deep?: boolean): T {
  if (typeof value !== 'object' || value === null) return value;
  if (value instanceof Bundle || value instanceof VirtualResource) return value;
  if (isColor(value)) return { ...value };
  if (Array.isArray(value)) return (deep ? value.map((item) => clone(item, true)) : value.slice()) as T;
  const { debugMode } = vandrel.config;
  const prototype = Object.getPrototypeOf(value);
  if (debugMode && prototype !== null && prototype !== Object.prototype)
    throwAsync('Clone only simple objects');
  const copy: Table = {};
  // Inherited members too, which a spread would leave out.
  for (const name in value) {
    const member: unknown = value[name];
    if (debugMode && deep && member instanceof Node) throw new Error(`clone node object with name - ${name}`);
    copy[name] = deep && !(isRecord(member) && member.fnt) ? clone(member, true) : member;
  }
  return copy as T;
}

/** Merges records into records and replaces all else. Nothing in place of a record leaves the record alone. */
function merge(target: Table, source: Table, isReplaced: (old: unknown, value: unknown) => boolean): void {
  for (const [name, value] of Object.entries(source)) {
    const old = target[name];
    if (isReplaced(old, value) || !isRecord(old) || (value !== null && !isRecord(value)))
      target[name] = value;
    else if (value !== null) merge(old, value as Table, isReplaced);
  }
}

export function override<T extends object>(target: T, source: object): T {
  merge(target as Table, source as Table, isColor);
  return target;
}

/** `copyFirst` leaves the given table as it was. */
export function overrideStyles<T extends object>(target: T, source?: object, copyFirst?: boolean): T {
  if (!target || !source) console.log('overrideStyles without a table', target, source);
  const result = copyFirst ? clone(target, true) : target;
  if (result && source) merge(result as Table, source as Table, isUnit);
  return result;
}

/** Writes into the colours themselves, so that every view that holds one shows the new one. */
export function overrideColors<T extends object>(target: T, source: object): T {
  const table = target as Table;
  for (const [name, value] of Object.entries(source)) {
    const old = table[name];
    if (isColor(old) && isColor(value)) Object.assign(old, value);
    else if (isRecord(old) && isRecord(value)) overrideColors(old, value);
    else table[name] = value;
  }
  return target;
}

const FONT_MEMBERS = ['size', 'color', 'name', 'font', 'lineHeight'];

/** A font that is there keeps what the new one doesn't say, but loses its stroke and shadow. */
export function overrideFonts<T extends object>(target: T, source: object): T {
  const fonts = target as Record<string, Table>;
  for (const [name, style] of Object.entries(source as Record<string, Table>)) {
    const font = fonts[name];
    if (font) {
      const before = vandrel.config.debugMode ? JSON.stringify(font) : '';
      for (const member of FONT_MEMBERS) if (style[member] !== undefined) font[member] = style[member];
      font.stroke = style.stroke;
      font.shadow = style.shadow;
      if (before && before === JSON.stringify(font)) {
        console.log('WAS BECOME override', name, before, JSON.stringify(font));
        throw new Error(`Unnecessary overrideFonts: ${name}`);
      }
    } else fonts[name] = style;
    fonts[name]!.fnt = true;
  }
  return target;
}

export function overrideTemplates<T extends object>(target: T, source: object): T {
  const templates = target as Record<string, Table>;
  for (const [name, template] of Object.entries(source as Record<string, Table | undefined>)) {
    if (!template) delete templates[name];
    else if (templates[name]) Object.assign(templates[name], template);
    else templates[name] = template;
    if (templates[name]) templates[name].tmplt = true;
  }
  return target;
}

// What a plugin brings with its bundle and takes away again: members of its own, since nothing brings back others

export function installStyles<T extends object>(target: T, source: object): T {
  return overrideStyles(target, vandrel.UI.scaleStyles(source));
}

export function uninstallStyles(target: object, names: readonly string[]): void {
  for (const name of names) delete (target as Table)[name];
}

export function installFonts(fonts: object): typeof vandrel.styles.FONTS {
  return overrideFonts(vandrel.styles.FONTS, vandrel.UI.scaleStyles(fonts));
}

export function uninstallFonts(names: readonly string[]): void {
  uninstallStyles(vandrel.styles.FONTS, names);
}

/** Numbers that stand in a list are no sizes. */
export function increaseStylesByKoef(table: object, factor: number): void {
  const holder = table as Table;
  for (const [name, value] of Object.entries(holder)) {
    if (!vandrel.UI.needUpdateSizes(holder, name, value)) continue;
    if (typeof value === 'number') {
      if (!Array.isArray(table)) holder[name] = Math.round(value * factor);
    } else if (typeof value === 'object' && value !== null) increaseStylesByKoef(value, factor);
  }
}
