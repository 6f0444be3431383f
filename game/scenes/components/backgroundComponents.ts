import { rectGetCenter } from '../../core/geometry';
import { vandrel } from '../../vandrel';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';

/** Makes its node cover the whole screen, also beside the scene. */
export class BgRectComponent extends BaseComponent {
  override onAttach(): void {
    this.onResize();
  }

  override onResize(): void {
    const rect = vandrel.resolution.getBgRect();
    this.node.setContentSize(rect.width, rect.height);
    this.node.setPosition(rectGetCenter(rect));
  }
}

/** Enlarges a picture until nothing of the screen shows beside it. */
export class BgCoverComponent extends BaseComponent<{ scale?: unknown }> {
  override onAttach(): void {
    this.onResize();
  }

  override onResize(): void {
    const { node } = this;
    const { width, height } = vandrel.resolution.getBgRect();
    const scale = resolveProperty<number | undefined>(this.options.scale, this.context) || 1;
    node.setScale(Math.max(1, scale * Math.max(width / node.width, height / node.height)));
  }
}

registerComponent('BgRectComponent', BgRectComponent);
registerComponent('BgCoverComponent', BgCoverComponent);
