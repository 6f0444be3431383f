/*
 * Small helpers for building nodes and timed actions, and for finding the bundle's frames and
 * skeletons. Assets are looked up on each call, so the module can load before the bundle is there,
 * but the calls cannot run before it.
 */
import { type Action, CallFunc, DelayTime, type Node, type Point, Sequence, type Size } from '#engine';
import { Spine, type TreasureKey, TreasureSearch, type VirtualJson, vandrel } from '#game';

const FISHES: Record<TreasureKey, string> = { g: 'gnome_1', h: 'gnome_2', j: 'gnome_3', k: 'gnome_4' };

export const frames = () => vandrel.bundles.treasuresearch!.frames;
export const jsons = () => vandrel.bundles.treasuresearch!.jsons;
export const fonts = () => vandrel.styles.FONTS;

/** The other look is a garden: gnomes under the grass, and a lawn mower. */
export const isFishing = ({ type }: TreasureSearch) => type === TreasureSearch.TYPE_FISHING;

export const call = (action: () => void) => new CallFunc(() => action());
/**
 * The steps run one after another once the wait is over; a nested `after` therefore counts from
 * the end of the step before it, not from the start.
 */
export const after = (seconds: number, ...steps: Action[]) =>
  new Sequence([new DelayTime(seconds), ...steps]);

export function createSpine(key: string, animation: string, loop = false): Spine {
  const spine = new Spine(jsons()[key]!);
  spine.setAnimation(0, animation, loop);
  return spine;
}

export const findFishJson = (key: TreasureKey): VirtualJson => jsons()[FISHES[key]]!;

/**
 * Only `idle` loops; any other animation plays once.
 */
export const createFish = (key: TreasureKey, animation: string) =>
  createSpine(FISHES[key], animation, animation === 'idle');

/** Adds a node with its anchor at the place. */
export function put<T extends Node>(parent: Node, node: T, { x, y }: Point, zOrder = 0): T {
  node.setPosition(x, y);
  parent.addChild(node, zOrder);
  return node;
}

export const middleOf = ({ width, height }: Size): Point => ({ x: width / 2, y: height / 2 });
