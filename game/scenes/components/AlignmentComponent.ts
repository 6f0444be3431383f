import { type AlignmentRule, hooks, type Point } from '#engine';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';

/** Keeps its node at a place of the parent, whatever the parent's size and the layout become. */
export class AlignmentComponent extends BaseComponent<{ alignment?: unknown }> {
  alignment?: AlignmentRule;
  /** For which it was last applied. */
  private mode?: number;

  override onAttach(): void {
    this.setAlignment(resolveProperty(this.options.alignment, this.context));
  }

  setAlignment(alignment: AlignmentRule): void {
    this.context = {};
    this.alignment = alignment;
    this.apply();
  }

  apply(): void {
    const { node, alignment } = this;
    if (!node.parent || !alignment) return;
    this.mode = hooks.layoutMode();
    node.setPosition(node.positionFromAlignment(alignment) as Point);
  }

  override onParented(): void {
    this.apply();
  }

  override onParentSizeChanged(): void {
    this.apply();
  }

  override onResize(): void {
    if (Array.isArray(this.alignment) && this.mode !== hooks.layoutMode()) this.apply();
  }
}

registerComponent('AlignmentComponent', AlignmentComponent);
