import type { Node } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';

/** Placed beside a window, when it has room for it. */
export interface PackView extends Node {
  pack: Node;
  show(animated?: boolean): void;
  hide(animated?: boolean): void;
  getOverlapNode(): Node | undefined;
}

export interface PackStyle {
  offsetX: number;
  offsetY: number;
  /** Percent of the pack's width that must be on the screen. */
  spaceRequired: number;
  visibleResolutionModes: readonly number[];
}

export interface ShareModel {
  onWindowClose(done: () => void): void;
}

/** What may stand for a character: a role such as "hero", or a skeleton of its own. */
export interface PersonDescription {
  role?: string;
  emotion?: string;
  orientation?: 'left' | 'right';
  skin?: string;
  json?: VirtualJson;
}
