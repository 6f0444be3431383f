import type { Node } from '#engine';
import { vandrel } from '../../vandrel';
import { PointerHandler, type PointerOptions } from './PointerHandler';

/** Every live handler, in the order in which they were made. A handler ends with its node. */
export class PointerManager {
  handlers = new Set<PointerHandler>();

  create(node: Node, options?: PointerOptions): PointerHandler {
    const handler = new PointerHandler(node, options);
    this.handlers.add(handler);
    node.addCleaner(() => this.remove(handler));
    vandrel.inputDispatcher.markHandlersDirty();
    return handler;
  }

  remove(handler: PointerHandler): void {
    if (!this.handlers.delete(handler)) return;
    handler.destructor();
    vandrel.inputDispatcher.markHandlersDirty();
  }

  /** With `recursive` also those of everything below the node. */
  removeAll(node: Node, recursive?: boolean): void {
    for (const handler of this.handlers) {
      let target: Node | null = handler.target;
      while (recursive && target && target !== node) target = target.parent;
      if (target === node) this.remove(handler);
    }
  }

  listHandlersForTarget(node: Node): PointerHandler[] {
    return [...this.handlers].filter(({ target }) => target === node);
  }
}
