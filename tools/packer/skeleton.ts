/**
 * Describes a skeleton animation in a few lines and gives it in the public Spine JSON form.
 *
 *   export default skeleton({
 *     width: 300, height: 300,
 *     bones: { body: {}, head: { parent: 'body', at: [0, 80] } },
 *     slots: {                                                  // back to front
 *       body: { bone: 'body', picture: 'hero_body_png' },
 *       eyes: { bone: 'head', picture: 'hero_eyes_png', at: [0, 12] },
 *     },
 *     animations: {
 *       idle: {
 *         head: { turn: [[0, 0], [0.6, 6], [1.2, 0]] },         // [second, degrees]
 *         eyes: { show: [[0.9, 'hero_eyes_closed_png'], [1, 'hero_eyes_png']] },
 *       },
 *     },
 *   });
 *
 * Coordinates: y up, the origin in the middle of the box `width` x `height`; a bone stands relative to its parent.
 * Angles turn counter-clockwise. A key's easing tells how its value is reached; without one the way is smooth.
 */
import type {
  AnimationRecord,
  AttachmentRecord,
  KeyRecord,
  SkeletonFile,
} from '../../engine/skeleton/SkeletonFile';

export type Easing = 'smooth' | 'linear' | 'in' | 'out' | 'overshoot' | 'jump';
export type Pair = readonly [x: number, y: number];
export type Key<T> = readonly [second: number, value: T, easing?: Easing];

export interface Bone<B extends string = string> {
  parent?: B;
  at?: Pair;
  angle?: number;
  scale?: number | Pair;
  /** Keeps its own size or direction whatever its parent does. */
  transform?: 'onlyTranslation' | 'noRotationOrReflection' | 'noScale';
}

export interface Placed {
  picture: string;
  /** Where the picture's middle lies, seen from its bone. */
  at?: Pair;
  angle?: number;
  scale?: number | Pair;
}

export interface Slot<B extends string = string> extends Partial<Placed> {
  bone: B;
  /** Other pictures that `show` may put here; those that share the place of `picture` need not be named. */
  others?: readonly Placed[];
  /** "rrggbb" or "rrggbbaa". */
  colour?: string;
  blend?: 'additive' | 'multiply' | 'screen';
  /**
   * Draws the middle two units of `picture` so wide that it has this width. A board whose columns are all alike is then
   * a narrow picture, which a phone decodes in a fraction of the time.
   */
  width?: number;
}

export interface Motion {
  /** Added to the bone's place. */
  move?: readonly Key<Pair>[];
  /** Added to the bone's angle, in degrees. */
  turn?: readonly Key<number>[];
  /** Multiplies the bone's scale. */
  scale?: readonly Key<number | Pair>[];
  /** Opacity of a slot: 0 hides, 1 shows. */
  alpha?: readonly Key<number>[];
  /** Colour of a slot: "rrggbb" or "rrggbbaa". */
  colour?: readonly Key<string>[];
  /** Pictures of a slot: its picture from that second on; null for none. */
  show?: readonly (readonly [second: number, picture: string | null])[];
}

export interface SkeletonDescription<B extends string, S extends string, A extends string> {
  width: number;
  height: number;
  /** The point that lies on the node's position; the middle if not given. */
  anchor?: Pair;
  bones?: Record<B, Bone<NoInfer<B>>>;
  /** Boxes for other content ("slot_logo"), by their middle. They stay where they are. */
  boxes?: Record<`slot_${string}`, { at?: Pair; size: Pair; angle?: number }>;
  slots?: Record<S, Slot<NoInfer<B>>>;
  /** What a skin shows in place of a slot's picture. */
  skins?: Record<string, Partial<Record<NoInfer<S>, string | Placed>>>;
  /** Motions by the name of the bone or slot. A name that both share moves both. */
  animations?: Record<A, Partial<Record<NoInfer<B> | NoInfer<S>, Motion>>>;
  /** Animations that the game plays with code in place of this skeleton, by the name of its standard animation. */
  external?: readonly string[];
}

type BoneLines = NonNullable<AnimationRecord['bones']>;
type SlotLines = NonNullable<AnimationRecord['slots']>;
type Attachments = Record<string, Record<string, AttachmentRecord>>;
type Curve = [number, number, number, number];

const CURVES: Record<Exclude<Easing, 'linear' | 'jump'>, Curve> = {
  smooth: [0.42, 0, 0.58, 1],
  in: [0.42, 0, 1, 1],
  out: [0, 0, 0.58, 1],
  overshoot: [0.34, 1.56, 0.64, 1],
};

export function skeleton<B extends string, S extends string, A extends string>(
  description: SkeletonDescription<B, S, A>,
): SkeletonFile {
  const { width, height, anchor, boxes = {}, external = [] } = description;
  const bones = Object.entries<Bone>(description.bones ?? {});
  const slots = Object.entries<Slot>(description.slots ?? {});
  const animations = Object.entries<Partial<Record<string, Motion>>>(description.animations ?? {});
  return {
    skeleton: { spine: '3.6.53', width, height },
    bones: [
      { name: 'root' },
      ...(anchor ? [{ name: 'anchor', parent: 'root', x: anchor[0], y: anchor[1] }] : []),
      ...bones.map(([name, { parent = 'root', transform, ...bone }]) => ({
        name,
        parent,
        ...place(bone),
        ...(transform ? { transform } : {}),
      })),
      ...Object.entries(boxes).map(([name, { size, ...box }]) => ({
        name,
        parent: 'root',
        ...place({ ...box, scale: size }),
      })),
      ...external.map((name) => ({ name: `external_${name}`, parent: 'root' })),
    ],
    slots: slots.map(([name, { bone, picture, colour, blend }]) => ({
      name,
      bone,
      ...(picture ? { attachment: picture } : {}),
      ...(colour ? { color: opaque(colour) } : {}),
      ...(blend ? { blend } : {}),
    })),
    skins: makeSkins(slots, animations, description.skins ?? {}),
    animations: {
      ...Object.fromEntries(animations.map(([name, motions]) => [name, animate(motions, description)])),
      ...Object.fromEntries(external.map((name) => [name, { bones: { [`external_${name}`]: {} } }])),
    },
  };
}

const pair = (value: number | Pair): Pair => (typeof value === 'number' ? [value, value] : value);
const opaque = (colour: string) => (colour.length === 6 ? `${colour}ff` : colour);

function place({ at, angle, scale }: Pick<Bone, 'at' | 'angle' | 'scale'>): Record<string, number> {
  const [x, y] = at ?? [0, 0];
  const [scaleX, scaleY] = pair(scale ?? 1);
  return {
    ...(x ? { x } : {}),
    ...(y ? { y } : {}),
    ...(angle ? { rotation: angle } : {}),
    ...(scaleX !== 1 ? { scaleX } : {}),
    ...(scaleY !== 1 ? { scaleY } : {}),
  };
}

/** The packer adds the pictures' sizes. */
function makeSkins(
  slots: readonly [string, Slot][],
  animations: readonly [string, Partial<Record<string, Motion>>][],
  skins: Record<string, Partial<Record<string, string | Placed>>>,
) {
  const normal: Attachments = {};
  const bySkin: Record<string, Attachments> = {};
  for (const [name, slot] of slots) {
    const attachments: Attachments[string] = {};
    const shown = animations.flatMap(
      ([, motions]) => motions[name]?.show?.map(([, picture]) => picture) ?? [],
    );
    for (const picture of [slot.picture, ...shown]) if (picture) attachments[picture] = place(slot);
    if (slot.picture && slot.width) attachments[slot.picture] = { type: 'mesh', width: slot.width };
    for (const { picture, ...other } of slot.others ?? []) attachments[picture] = place(other);
    if (Object.keys(attachments).length) normal[name] = attachments;
  }
  for (const [skin, pictures] of Object.entries(skins)) {
    const own: Attachments = {};
    for (const [name, other] of Object.entries(pictures)) {
      const slot = slots.find(([known]) => known === name)?.[1];
      if (!slot?.picture) throw new Error(`skin "${skin}" dresses the slot "${name}", which has no picture`);
      const placed = typeof other === 'string' ? { ...slot, picture: other } : other!;
      own[name] = { [slot.picture]: { path: placed.picture, ...place(placed) } };
    }
    bySkin[skin] = own;
  }
  return { default: normal, ...bySkin };
}

function animate(
  motions: Partial<Record<string, Motion>>,
  { bones = {}, slots = {} }: { bones?: object; slots?: object },
) {
  const boneLines: BoneLines = {};
  const slotLines: SlotLines = {};
  for (const [name, motion] of Object.entries(motions)) {
    const { move, turn, scale, alpha, colour, show } = motion!;
    if (move || turn || scale) {
      if (!(name in bones)) throw new Error(`"${name}" is no bone: only bones move, turn and scale`);
      boneLines[name] = {
        ...(turn ? { rotate: line(inQuarters(turn), (angle) => ({ angle })) } : {}),
        ...(move ? { translate: line(move, ([x, y]) => ({ x, y })) } : {}),
        ...(scale ? { scale: line(scale, (value) => ({ x: pair(value)[0], y: pair(value)[1] })) } : {}),
      };
    }
    if (alpha || colour || show) {
      if (!(name in slots))
        throw new Error(`"${name}" is no slot: only slots have alpha, colour and pictures`);
      const base = opaque((slots as Record<string, Slot>)[name]!.colour ?? 'ffffff').slice(0, 6);
      const fade = alpha?.map(([time, value, easing]): Key<string> => [time, base + hex(value), easing]);
      slotLines[name] = {
        ...(fade || colour ? { color: line(colour ?? fade!, (color) => ({ color: opaque(color) })) } : {}),
        ...(show ? { attachment: show.map(([time, picture]) => ({ time, name: picture })) } : {}),
      };
    }
  }
  return { bones: boneLines, slots: slotLines };
}

const hex = (alpha: number) =>
  Math.round(alpha * 255)
    .toString(16)
    .padStart(2, '0');

/** In the file a key's curve leads away from it, here its easing leads to it. */
function line<T, R extends object>(keys: readonly Key<T>[], write: (value: T) => R): (R & KeyRecord)[] {
  return keys.map(([time, value], i) => {
    const easing = keys[i + 1]?.[2] ?? 'smooth';
    const curve =
      easing === 'linear' || !keys[i + 1] ? undefined : easing === 'jump' ? 'stepped' : CURVES[easing];
    return { time, ...write(value), ...(curve ? { curve } : {}) };
  });
}

/** A turn is played the shorter way round, so half a turn and more needs keys between. */
function inQuarters(keys: readonly Key<number>[]): Key<number>[] {
  return keys.flatMap((key, i): Key<number>[] => {
    const [end, angle, easing = 'smooth'] = key;
    const before = keys[i - 1];
    const way = before ? angle - before[1] : 0;
    if (!before || Math.abs(way) < 180 || easing === 'jump') return [key];
    const [start, from] = before;
    const steps = Math.max(Math.ceil(Math.abs(way) / 90), easing === 'linear' ? 1 : 12);
    return Array.from({ length: steps }, (_, step) => {
      const part = (step + 1) / steps;
      const done = easing === 'linear' ? part : bezier(CURVES[easing], part);
      return [round(start + (end - start) * part), round(from + way * done), 'linear'];
    });
  });
}

const round = (value: number) => Math.round(value * 1000) / 1000;

/** How far the curve has come at the given part of the time. */
function bezier([x1, y1, x2, y2]: Curve, time: number): number {
  const at = (a: number, b: number, t: number) =>
    3 * a * t * (1 - t) ** 2 + 3 * b * t ** 2 * (1 - t) + t ** 3;
  let low = 0;
  let high = 1;
  for (let i = 0; i < 30; i++) {
    const middle = (low + high) / 2;
    if (at(x1, x2, middle) < time) low = middle;
    else high = middle;
  }
  return at(y1, y2, low);
}
