import type { Node, Size } from '#engine';
import { rectGetCenter } from '../../core/geometry';
import { vandrel } from '../../vandrel';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';
import type { WindowNode } from './WindowNode';

/** Lays out a window that fills the screen: its "bg" covers everything, its "frame" is drawn along the edges. */
export class FullScreenComponent extends BaseComponent<{ view?: unknown }> {
  view!: WindowNode;
  private bg?: Node | null;
  private bgSize?: Size;

  override onCreate(): void {
    this.view = resolveProperty(this.options.view, this.context);
    this.view.withShadow = true;
  }

  override onAttach(): void {
    this.bg = this.node.getChildByName('bg');
    if (this.bg) {
      this.bgSize = this.bg.getContentSize();
      this.node.setContentSize(this.bgSize);
    }
    this.onResize();
  }

  override onResize(): void {
    const { width, height } = vandrel.resolution.getSceneSize();
    for (const node of [this.view, this.node]) {
      node.setContentSize(width, height);
      node.setPosition(width / 2, height / 2);
    }
    const screen = vandrel.resolution.getBgRect();
    const center = rectGetCenter(screen);
    const { bg, bgSize } = this;
    if (bg && bgSize) {
      bg.setScale(Math.max(screen.width / bgSize.width, screen.height / bgSize.height));
      bg.setPosition(center);
    }
    const frame = this.node.getChildByName('frame');
    frame?.setContentSize(screen.width, screen.height);
    frame?.setPosition(center);
  }
}

registerComponent('FullScreenComponent', FullScreenComponent);
