import { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { ComponentMap } from '../../media/ComponentMap';
import { announceTree } from '../components/subtreeHooks';
import type { WindowNode } from '../components/WindowNode';
import { instantiate } from '../prefabs/build';
import { type LoadTask, WindowComponent, type WindowOptions } from './WindowComponent';

/** A value, or what makes it of the window's arguments. */
type FromArguments<T, Args extends unknown[]> = T | ((...args: Args) => T);

export interface PrefabWindowOptions<Args extends unknown[]> extends WindowOptions {
  theme?: FromArguments<VirtualJson | object | undefined, Args>;
  /** Besides the one with the prefab. */
  bundles?: FromArguments<readonly string[], Args>;
  loadingTasks?: FromArguments<readonly LoadTask[], Args>;
}

/** A window whose content a prefab describes. */
export class PrefabWindow extends Node {
  _windowArgs!: readonly unknown[];
  private prefab?: Node & { onResize?(): void };

  buildContent(source: VirtualJson, params: Record<string, unknown>): void {
    const prefab: Node & { onResize?(): void } = instantiate(source, params);
    this.prefab = prefab;
    this.name ||= prefab.name;
    prefab.onResize = () => (prefab.children[0] as (Node & { onResize?(): void }) | undefined)?.onResize?.();
    this.addChild(prefab);
    announceTree(this);
  }

  onResize(): void {
    this.prefab?.onResize?.();
  }
}

function resolve<T, Args extends unknown[]>(value: FromArguments<T, Args>, args: Args): T {
  return typeof value === 'function' ? (value as (...args: Args) => T)(...args) : value;
}

/** Gives the class of a window: `new` opens one, and its arguments reach the prefab as `args`. */
export function createWindow<Args extends unknown[] = []>(
  bundle: FromArguments<string, Args>,
  prefabKey: FromArguments<string, Args>,
  options: PrefabWindowOptions<Args> = {},
): new (
  ...args: Args
) => PrefabWindow & WindowNode {
  return class extends PrefabWindow {
    constructor(...args: Args) {
      super();
      this._windowArgs = args;
      const tasks = resolve(options.loadingTasks ?? [], args);
      ComponentMap.attach(this as Node, new WindowComponent(this.listBundles(...args), tasks, options));
    }

    listBundles(...args: Args): readonly string[] {
      return [resolve(bundle, args), ...resolve(options.bundles ?? [], args)];
    }

    onWindowLoaded(...args: Args): void {
      const source = bundles[resolve(bundle, args)]!.jsons[resolve(prefabKey, args)]!;
      this.buildContent(source, { theme: resolve(options.theme, args), view: this, args });
    }
  };
}

/** What a window would load, before there is one; nothing for other views. */
export function listWindowBundles(
  view: (abstract new (...args: never[]) => Node) | undefined,
  ...args: unknown[]
): readonly string[] {
  const asked = view?.prototype as { listBundles?(...args: unknown[]): readonly string[] } | undefined;
  return asked?.listBundles?.(...args) ?? [];
}
