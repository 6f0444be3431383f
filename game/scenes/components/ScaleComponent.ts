import type { PerMode } from '../../ui/layout/forMode';
import { forMode } from '../../ui/layout/forMode';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';

type Scale = PerMode<number>;

/** A scale for each layout, and another one for phones, where fingers need bigger things. */
export class ScaleComponent extends BaseComponent<{ scale?: unknown; mobileScale?: unknown }> {
  private scale?: Scale;
  private mobileScale?: Scale;

  override onAttach(): void {
    this.scale = resolveProperty(this.options.scale, this.context);
    this.mobileScale = resolveProperty(this.options.mobileScale, this.context);
    this.context = {};
    this.onResize();
  }

  override onResize(): void {
    const scale = (connector.info.isMobile && this.mobileScale) || this.scale;
    if (!scale) return;
    const current = forMode(scale);
    this.node.setScale(current);
    this.node.baseScale = current;
  }

  setScale(scale: Scale): void {
    this.scale = scale;
    this.onResize();
  }

  setMobileScale(scale: Scale): void {
    this.mobileScale = scale;
    this.onResize();
  }
}

registerComponent('ScaleComponent', ScaleComponent);
