/*
 * Shows content without a frame, as large as the free room allows, with a backdrop behind it. The
 * property source resolves the name and the content from its options, and the controller does the
 * layout. On a resize the view is first spread over the scene and the content centred; after it
 * the content is fitted between the nodes that overlap it, which needs the view's new size.
 */
import type { Node } from '#engine';
import {
  ComponentUtils,
  createBackdrop,
  findShownUpMenu,
  getEnlargement,
  MaxScaleComponent,
  type NodeDescription,
  type PaddingLike,
  PrefabBuilder,
  ScriptComponent,
  spreadBackdrop,
  UI,
} from '#game';
import { spreadOverScene } from './spreadOverScene';

const { resolveNode, resolveProperty } = PrefabBuilder;

export class WindowWithoutBgPropertySource extends ScriptComponent<{ name: unknown; content: unknown }> {
  getName(): string {
    return resolveProperty<string>(this.options.name, this.context);
  }

  getContent(): Node | undefined {
    return resolveNode(this.options.content as NodeDescription, this.context);
  }
}

/** Keeps content without a frame in the middle of the free part of the screen. */
export class WindowWithoutBgController extends ScriptComponent<{ view: unknown; windowPadding?: unknown }> {
  declare view: Node & { withShadow?: boolean };
  private backdrop?: Node;

  override onCreate(): void {
    this.view = resolveProperty<typeof this.view>(this.options.view, this.context);
    this.view.withShadow = true;
  }

  getContentNode(): Node | undefined {
    return ComponentUtils.findChildByName(this.node, 'content');
  }

  override onReady(): void {
    this.backdrop = createBackdrop();
    // The order of -1 puts it behind the content.
    this.node.addChild(this.backdrop, -1);
  }

  override onResize(): void {
    const { view } = this;
    spreadOverScene(view);
    this.getContentNode()?.setPosition(view.width / 2, view.height / 2);
  }

  override onAfterResize(): void {
    const { view, options, context } = this;
    const content = this.getContentNode();
    if (!content) return;
    const middle = { x: view.width / 2, y: view.height / 2 };
    // Scale and place are reset first, so that the last layout does not go into the new
    // measurement.
    content.setScale(1);
    content.setPosition(middle);
    UI.inflateToBoundaries(content, this.getOverlappingNodes(), {
      padding: resolveProperty<PaddingLike>(options.windowPadding, context),
      lovesPosition: view.convertToWorldSpace(middle),
      maxScale: MaxScaleComponent.getMaxScale(view) * getEnlargement(),
    });
    // Read after the inflating, as the scale comes from it: content 400 wide at a scale of 1.5
    // gets a backdrop for 600.
    const { width, height, scale } = content;
    spreadBackdrop(this.backdrop!, { width: scale * width, height: scale * height });
    this.backdrop!.setPosition(content.getPosition());
  }

  getOverlappingNodes(): Node[] {
    // Without a shown menu nothing is in the way.
    return findShownUpMenu()?.listNodes() ?? [];
  }
}
