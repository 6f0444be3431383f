import type { Node } from '#engine';
import type { PerMode } from '../../ui/layout/forMode';
import { forMode } from '../../ui/layout/forMode';
import { vandrel } from '../../vandrel';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';
import { ComponentUtils } from './ComponentUtils';

export interface MaxScaleOptions {
  maxScale?: unknown;
  /** Kept free at both sides together. */
  padX?: number;
  padY?: number;
}

/** Makes its node as big as the scene allows, up to a limit. */
export class MaxScaleComponent extends BaseComponent<MaxScaleOptions> {
  /** The limit that something in the subtree sets. */
  static getMaxScale(node: Node): number {
    return ComponentUtils.findComponent(node, MaxScaleComponent)?.getMaxScale() ?? 1;
  }

  getMaxScale(): number {
    const maxScale = resolveProperty<PerMode<number> | undefined>(this.options.maxScale, this.context);
    return (maxScale && forMode(maxScale)) || 1;
  }

  override onResize(): void {
    const { node, options } = this;
    if (!node.width || !node.height) return;
    const { width, height } = vandrel.resolution.getSceneSize();
    const { padX = 0, padY = 0 } = options;
    node.setScale(Math.min(this.getMaxScale(), (width - padX) / node.width, (height - padY) / node.height));
  }
}

registerComponent('MaxScaleComponent', MaxScaleComponent);
