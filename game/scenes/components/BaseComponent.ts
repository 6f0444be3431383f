import type { Node } from '#engine';
import type { BuildContext } from '../prefabs/BuildContext';

/** The names and arguments of the hooks that `ComponentMap` calls. */
export type ComponentHooks = Required<
  Omit<BaseComponent, 'options' | 'context' | 'node' | 'onBeforeCreate' | 'onCreate' | 'onAttach'>
>;

/** Behaviour that is put on a node. A subclass marks its hooks with `override`, so a misspelt one does not compile. */
export class BaseComponent<Options extends object = object, Owner extends Node = Node> {
  options: Options;
  context: BuildContext;
  /** Not there yet in `onCreate`. */
  node!: Owner;

  // `onCreate` runs in here: what it fills in must be declared without an initialiser, which would run later and undo it.
  constructor(options?: Options | null, context?: BuildContext | null) {
    this.options = options ?? ({} as Options);
    this.context = context ?? {};
    this.onBeforeCreate();
    this.onCreate();
  }

  onBeforeCreate(): void {}
  onCreate(): void {}
  /** In a prefab the node has its properties and children by now. */
  onAttach(): void {}

  /** The whole tree is built; children hear it before their parents. */
  onReady?(): void;
  onParented?(): void;
  onParentSizeChanged?(): void;
  onResize?(): void;
  onAfterResize?(): void;
  onDestroy?(): void;

  // In a window
  onShow?(): void;
  onHide?(): void;
  onClose?(): void;

  // On a scene
  onBeforeSceneLoaded?(): void;
  onSceneLoaded?(): void;
  /** The scene still stands on the screen, but nothing in it happens any more. */
  onDestruct?(): void;

  // Questions to a scene: the first component that answers with a true value has dealt with it.
  onCloseAction?(): unknown;
  onTransitionAnimationDidStart?(): unknown;
  onPlayIntro?(next: () => void, silent?: boolean): unknown;
}
