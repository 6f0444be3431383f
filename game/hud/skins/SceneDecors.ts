import { type AlignmentRule, type FrameHandle, type Node, type PlaceRule, Sprite } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { toArray } from '../../core/lists';
import { createLoop } from '../../media/animations/skeletons';
import { defineStyles } from '../../ui/styles/styles';

/** Stands at its place in the parent: a picture, or a skeleton that moves for ever. */
export type SceneDecor = PlaceRule & {
  image?: FrameHandle;
  json?: VirtualJson;
  animation?: string;
  zOrder?: number;
  scale?: number | { x: number; y: number };
};

/** For skins to hang up. */
defineStyles<Record<string, SceneDecor>>('SceneDecors', {});

/** What skins hang on parts of the scene. */
export const SceneDecors = {
  add(parent: Node, decors?: SceneDecor | SceneDecor[] | null): Node[] | undefined {
    const list = decors ? toArray<SceneDecor>(decors) : [];
    return list.length ? SceneDecors.createDecors(parent, list) : undefined;
  },

  createDecors(parent: Node, decors: readonly SceneDecor[]): Node[] {
    return decors.map((decor) => {
      const { zOrder = 0, scale } = decor;
      const node = decor.json ? createLoop(decor.json, decor.animation ?? '') : new Sprite(decor.image);
      parent.addChild(node, zOrder);
      if (typeof scale === 'object') node.setScale(scale.x, scale.y);
      else if (scale !== undefined) node.setScale(scale);
      node.setAlignment(decor as AlignmentRule);
      return node;
    });
  },
};
