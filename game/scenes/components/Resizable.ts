import type { Node } from '#engine';
import { ComponentMap } from '../../media/ComponentMap';
import { vandrel } from '../../vandrel';
import type { NodeDescription } from '../prefabs/BuildContext';
import { buildNode } from '../prefabs/build';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { CENTER } from './alignments';
import { BaseComponent } from './BaseComponent';
import { announceTree } from './subtreeHooks';

type CreateView = () => Node | undefined;

export interface ResizableOptions {
  /** False: the wide view is shown on upright screens too. */
  vertical?: unknown;
  createHorizontalView?: CreateView;
  createVerticalView?: CreateView;
  horizontalPrefab?: NodeDescription;
  verticalPrefab?: NodeDescription;
  /** The node becomes as big as its view instead of filling the scene. */
  fitToContent?: boolean;
}

/** Shows one of two views, as the screen is held. */
export class Resizable extends BaseComponent<ResizableOptions> {
  content?: Node;
  onContentChanged?: () => void;
  private createHorizontal?: CreateView;
  private createVertical?: CreateView;
  private shownMode?: 'vertical' | 'horizontal';
  private hasBeenReady?: boolean;

  override onCreate(): void {
    const { options, context } = this;
    const fromPrefab = (description?: NodeDescription): CreateView | undefined =>
      description && (() => buildNode(description, context));
    this.createHorizontal = fromPrefab(options.horizontalPrefab) ?? options.createHorizontalView;
    if (resolveProperty(options.vertical, context) === false) return;
    this.createVertical = fromPrefab(options.verticalPrefab) ?? options.createVerticalView;
  }

  override onAttach(): void {
    this.onResize();
  }

  override onReady(): void {
    this.hasBeenReady = true;
  }

  override onResize(): void {
    const { node, options } = this;
    node.setContentSize(vandrel.resolution.getSceneSize());
    this.updateView();
    const { content } = this;
    if (content) {
      ComponentMap.callHook(content, 'onResize');
      content.setAlignment(CENTER);
    }
    if (options.fitToContent) node.setContentSize(content?.getContentSize() ?? { width: 0, height: 0 });
  }

  updateView(): void {
    const mode = vandrel.resolution.isVertical() && this.createVertical ? 'vertical' : 'horizontal';
    const former = this.content;
    if (former && mode === this.shownMode) return;
    this.shownMode = mode;
    former?.removeFromParent();
    this.content = mode === 'vertical' ? this.createVertical!() : this.createHorizontal?.();
    if (this.content) {
      this.node.addChild(this.content);
      this.content.setAlignment(CENTER);
      if (former) announceTree(this.content, this.hasBeenReady);
    }
    this.onContentChanged?.();
  }
}

registerComponent('Resizable', Resizable);
