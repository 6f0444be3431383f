/*
 * Turns the raw values of a description into what nodes and widgets take: texts, resource handles,
 * colours, fonts, icons and button skins. A value that may be a reference is followed first, and
 * members nested in the result are then resolved in the context it came from, which may differ
 * from that of the asking node. Separately from this, loaded JSON data has its sizes fitted to the
 * resolution, in place and once.
 */
import { type Color, color } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { SoundFrame } from '../../bundles/SoundFrame';
import { VirtualJson } from '../../bundles/VirtualJson';
import { VirtualResource } from '../../bundles/VirtualResource';
import { VirtualUrl } from '../../bundles/VirtualUrl';
import { throwAsync } from '../../core/errors';
import { type Fields, isRecord } from '../../core/records';
import { findColor } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { type FontStyle, findFont } from '../../ui/styles/fonts';
import { needUpdateSizes } from '../../ui/styles/scaling';
import { BUTTON_STYLE, type ButtonSkin } from '../../ui/widgets/buttonStyles';
import type { CustomIcons } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';
import type { BuildContext } from './BuildContext';
import { resolveProperty, resolveValue } from './references';

/**
 * Handles and plain values may stand side by side, since resolveSrc gives back unchanged what is
 * no record.
 */
function resolveMembers(record: Fields, context: BuildContext): Fields {
  return Object.fromEntries(
    Object.entries(record).map(([name, member]) => [name, resolveSrc(member, context)]),
  );
}

/** {"localize": key} is the text in the player's language. */
export function localize(value: unknown): unknown {
  return isRecord(value) && 'localize' in value ? Messages.get(value.localize as string) : value;
}

export function resolveText(value: unknown, context: BuildContext): string | undefined {
  // The reference is followed first, so a parameter or a method may itself give a { localize }
  // record.
  return localize(resolveProperty(value, context)) as string | undefined;
}

/** The handle behind {bundle, frame}, {bundle, json}, {bundle, url} or {res}; nothing for an unknown name. */
export function resolveSrc<T = VirtualResource | undefined>(value: unknown, context: BuildContext): T {
  const { value: found, context: origin } = resolveValue(value, context);
  if (!isRecord(found) || found instanceof VirtualResource) return found as T;
  const { frame, json, url } = found as Record<string, string | undefined>;
  // Without any of the three names, { res: x } gives x and another record gives itself.
  if (!frame && !json && !url) return ('res' in found ? found.res : found) as T;
  // The bundle name may be a reference of its own, meant where the record was written; frame, json
  // and url are taken literally. If several are given, frame goes before json and json before url.
  const bundle = bundles[resolveProperty<string>(found.bundle, origin)];
  if (frame) return bundle?.frames[frame] as T;
  return (json ? bundle?.jsons[json] : bundle?.urls[url!]) as T;
}

/** The way back: how a description names a resource. */
export function serializeSrc(resource: VirtualResource): Fields {
  const { bundleName: bundle, key } = resource;
  if (resource instanceof VirtualJson) return { bundle, json: key };
  // Sounds and plain files share the `url` form; what is left counts as a frame.
  const isFile = resource instanceof VirtualUrl || resource instanceof SoundFrame;
  return isFile ? { bundle, url: key } : { bundle, frame: key };
}

export function resolveColor(value: unknown, context: BuildContext): Color | undefined {
  const found = resolveProperty(value, context);
  if (Array.isArray(found)) {
    // The alpha may be left out and is then passed on as undefined.
    const [r, g, b, a] = found as number[];
    return color(r!, g!, b!, a);
  }
  if (typeof found !== 'string') return found as Color | undefined;
  if (!found.startsWith('0x')) return findColor(found);
  // Base 16 accepts the 0x prefix. "0xff8000" gives red 255, green 128 and blue 0.
  const rgb = Number.parseInt(found, 16);
  return color((rgb >> 16) & 255, (rgb >> 8) & 255, rgb & 255);
}

function resolveDecorator(value: unknown, context: BuildContext): unknown {
  const style = typeof value === 'string' ? DECORATORS[value] : value;
  if (!isRecord(style) || !('color' in style)) return style;
  // A copy, since the style may be the shared record in DECORATORS.
  return { ...style, color: resolveColor(style.color, context) };
}

/** A name gives the shared record, so that a skin's later change reaches it. */
export function resolveFont(value: unknown, context: BuildContext): FontStyle | undefined {
  const { value: found, context: origin } = resolveValue(value, context);
  if (typeof found === 'string') {
    const font = findFont(found);
    // The unknown name is reported, and the caller goes on without a font.
    if (!font) throwAsync(`Unknown font "${found}"`);
    return font;
  }
  if (!isRecord(found)) return undefined;
  // Copied before members are replaced, so the description keeps its references for the next
  // build.
  const font: Fields = { ...found };
  if (font.font) font.font = resolveSrc(font.font, origin);
  if (font.color) font.color = resolveColor(font.color, origin);
  if (font.stroke) font.stroke = resolveDecorator(font.stroke, origin);
  if (font.shadow) font.shadow = resolveDecorator(font.shadow, origin);
  return font as unknown as FontStyle;
}

export function resolveIcons(value: unknown, context: BuildContext): CustomIcons | undefined {
  const { value: found, context: origin } = resolveValue(value, context);
  return isRecord(found) ? (resolveMembers(found, origin) as CustomIcons) : undefined;
}

/** A name of the button styles, or the pictures one by one. */
export function resolveButtonType(value: unknown, context: BuildContext): ButtonSkin | undefined {
  const { value: found, context: origin } = resolveValue(value, context);
  if (typeof found === 'string') return BUTTON_STYLE.Images[found];
  return isRecord(found) ? (resolveMembers(found, origin) as ButtonSkin) : undefined;
}

/** Fits a number, or all sizes of a record in place, to the resolution of the loaded files. */
export function resolveSize<T>(value: T): T {
  // Rounded to whole numbers: at a scale of 0.5 a size of 5 gives 2.5 and then 3.
  if (typeof value === 'number') return Math.round(value * vandrel.resolutionScale) as T;
  if (typeof value !== 'object' || value === null) return value;
  const holder = value as Fields;
  for (const [key, member] of Object.entries(holder)) {
    const isSize = typeof member === 'number' || (typeof member === 'object' && member !== null);
    // needUpdateSizes judges each number by its key and holder. It is asked about nested records
    // and arrays too, and one that it turns down is left as it is with all it holds.
    if (isSize && needUpdateSizes(holder, key, member)) holder[key] = resolveSize(member);
  }
  return value;
}

/** The data of a prefab or theme. It is fitted once, and stays so until its bundle is unloaded. */
export function readSized(source: VirtualJson): Fields | undefined {
  const json = source.resolve()?.getJson<Fields | undefined>();
  if (json && !json.isUpdatedSize) {
    resolveSize(json);
    // The mark sits on the data itself, so each later reader of the same object finds it. Without
    // it a size of 5 at a scale of 2 would grow to 10, then 20.
    json.isUpdatedSize = true;
  }
  return json;
}
