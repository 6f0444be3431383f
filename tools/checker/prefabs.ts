/*
 * Goes through the data of prefabs and effect maps, record by record. `prefabNeeds` and
 * `effectNeeds` only translate what they find into needs, and leave it to the caller to judge
 * them. `checkPrefab` reports by itself what does not fit that form: node types, components, and
 * the animations and skins of a skeleton.
 */
import type { Need } from './code';
import { type Inventory, KINDS } from './inventory';

type Json = Record<string, unknown>;

/**
 * A string with "#" in front is a reference, and its value cannot be looked up here: `shop_png` is
 * checked, `#icon` is passed over.
 */
const isLiteral = (value: unknown): value is string => typeof value === 'string' && !value.startsWith('#');
const isRecord = (value: unknown): value is Json => typeof value === 'object' && value !== null;

/** Every record of a prefab, however deep. */
function* walk(value: unknown): Iterable<Json> {
  // Also ends the descent at strings, which `Object.values` would otherwise split into letters.
  // Arrays are walked through but not handed out.
  if (!isRecord(value)) return;
  if (!Array.isArray(value)) yield value;
  for (const member of Object.values(value)) yield* walk(member);
}

/** What a prefab names; references are known only in the game. */
export function prefabNeeds(prefab: unknown): Need[] {
  const needs: Need[] = [];
  for (const node of walk(prefab)) {
    const { bundle, localize } = node;
    if (isLiteral(localize)) needs.push({ what: 'text', key: localize });
    // The member tells the kind: `{ bundle: 'shop', frame: 'a_png' }` asks for `a_png` among the
    // frames of `shop`. A record with both `frame` and `json` gives two needs.
    for (const [member, kind] of Object.entries(KINDS)) {
      const key = node[member];
      if (isLiteral(bundle) && isLiteral(key)) needs.push({ what: 'resource', bundle, kind, key });
    }
  }
  return needs;
}

export interface CodeNames {
  classes: ReadonlySet<string>;
  /** The text of the files that register node types. */
  primitives: string;
}

/** Components and node types that no code has, and skeletons that lack what a node plays. */
export function checkPrefab(prefab: unknown, names: CodeNames, inventory: Inventory): string[] {
  const faults: string[] = [];
  for (const node of walk(prefab)) {
    const { type, components, src, animation, skin } = node;
    // Other records may have a `type` too, so only one with children, components or a source is
    // judged as a node.
    const isNode = 'children' in node || 'components' in node || 'src' in node;
    if (isNode && isLiteral(type) && !new RegExp(`\\b${type}\\b`).test(names.primitives)) {
      faults.push(`a node has the type "${type}", which no code registers: it would be an empty node`);
    }
    for (const name of isRecord(components) ? Object.keys(components) : []) {
      if (!names.classes.has(name))
        faults.push(`no component "${name}": write its class or correct the name`);
    }
    if (type !== 'spine' || !isRecord(src) || !isLiteral(src.bundle) || !isLiteral(src.json)) continue;
    const skeleton = inventory.skeleton(src.bundle, src.json);
    // One name, a list and records with a `name` all become a flat list: `['in', { name: 'idle'
    // }]` gives `in` and `idle`. Without an animation the list holds `undefined`, which
    // `isLiteral` drops.
    const played = [animation].flat().map((entry) => (isRecord(entry) ? entry.name : entry));
    const missing = [
      ...played
        .filter((name) => isLiteral(name) && !skeleton?.animations?.[name])
        .map((name) => `animation "${name}"`),
      ...(isLiteral(skin) && !skeleton?.skins?.[skin] ? [`skin "${skin}"`] : []),
    ];
    // An absent skeleton is not reported here: `prefabNeeds` already makes a need of the same
    // `src`.
    if (skeleton && missing.length) {
      faults.push(`the skeleton "${src.json}" of the bundle "${src.bundle}" has no ${missing.join(', no ')}`);
    }
  }
  return faults;
}

/** Each entry of an effect map names a sound of a bundle. */
export function effectNeeds(map: unknown): Need[] {
  return [...walk(map)].flatMap(({ bundle, sound, music }): Need[] => {
    const key = sound ?? music;
    return isLiteral(bundle) && isLiteral(key) ? [{ what: 'resource', bundle, kind: 'urls', key }] : [];
  });
}
