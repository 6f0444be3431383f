import type { Node } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { vandrel } from '../../vandrel';
import type { ShownPerson } from './WindowPersons';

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

/**
 * Views of the rooms below that windows show when the game has them. A game without one of them has windows
 * without it.
 */
interface ViewsBelow {
  Person?: {
    new (description: object): ShownPerson;
    ParseOptions(description: string | object): object;
  };
  Fireworks?: new () => Node & { start(): void; stop(): void };
  FBLoginOrInvite?: () => Node;
  ShareCheckBoxModel?: { new (id: string, window: Node): ShareModel; isAvailable(): boolean };
  ShareCheckBox?: new (model: ShareModel) => Node & { updateState(): void };
  PackOfferComponent?: {
    new (options: object): PackView;
    checkBundles(bundle?: string): boolean;
    getStyles(options: object): PackStyle;
  };
  OfferButtonComponent?: new (options: object) => Node & { show(): void };
}

export const viewsBelow = (): ViewsBelow => vandrel as unknown as ViewsBelow;

/** What may stand for a character: a role such as "hero", or a skeleton of its own. */
export interface PersonDescription {
  role?: string;
  emotion?: string;
  orientation?: 'left' | 'right';
  skin?: string;
  json?: VirtualJson;
}
