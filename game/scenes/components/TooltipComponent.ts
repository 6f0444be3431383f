import type { VirtualJson } from '../../bundles/VirtualJson';
import { vandrel } from '../../vandrel';
import { instantiate } from '../prefabs/build';
import { resolveParams, resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { resolveSrc } from '../prefabs/values';
import { BaseComponent } from './BaseComponent';

export interface TooltipComponentOptions {
  isEnabled?: unknown;
  /** What the tooltip manager takes. */
  options?: unknown;
  /** Shown in the tooltip, with these parameters. */
  prefab?: unknown;
  params?: unknown;
}

/** A tap on its node shows a tooltip. */
export class TooltipComponent extends BaseComponent<TooltipComponentOptions> {
  private enabled!: boolean;

  override onCreate(): void {
    this.enabled = false;
  }

  override onAttach(): void {
    this.setEnabled(Boolean(resolveProperty(this.options.isEnabled, this.context)));
  }

  setEnabled(on: boolean): void {
    if (on === this.enabled) return;
    this.enabled = on;
    if (on) vandrel.tooltipManager.create(this.node, this.resolveOptions());
    else vandrel.tooltipManager.remove(this.node);
  }

  resolveOptions(): object {
    const { options, context } = this;
    const tooltip = { ...resolveProperty<object | undefined>(options.options, context) };
    const prefab = resolveSrc<VirtualJson | undefined>(options.prefab, context);
    if (!prefab) return tooltip;
    return { ...tooltip, createContent: () => instantiate(prefab, resolveParams(options.params, context)) };
  }
}

registerComponent('TooltipComponent', TooltipComponent);
