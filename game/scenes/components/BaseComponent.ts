import type { Node } from '#engine';
import type { BuildContext } from '../prefabs/BuildContext';

/**
 * Behaviour that is put on a node. Besides the methods here a component may have any of the hooks that `ComponentMap`
 * calls by name: `onReady`, `onResize`, `onAfterResize`, `onShow`, `onHide`, `onClose`, `onParented`,
 * `onParentSizeChanged`, `onDestroy` …
 */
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
}
