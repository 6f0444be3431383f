import { director, type Node } from '#engine';
import { ComponentUtils, type SceneComponent, UI, vandrel } from '#game';

/** The band that a skin may lay across the top of an upright shop. */
export class ShopHeader {
  /** Kept while another window covers the shop, when the counters come and go for that one. */
  titleVisibility?: boolean;
  private readonly title?: Node;

  constructor(
    readonly node: Node,
    private readonly paddingX: number,
  ) {
    this.title = this.find('headerTitle');
  }

  updateSize(): void {
    const { node } = this;
    const { resolution } = vandrel;
    const width = resolution.getBgRect().width + 2 * this.paddingX;
    const height = node.height + resolution.getSafePadding().top;
    const pattern = this.find('headerPattern');
    const lower = this.find('headerGradientDown');
    pattern?.setScale(height / pattern.height);
    this.find('headerGradientUp')?.setContentSize(width, height);
    lower?.setContentSize(width, lower.height);
    // Last, since this aligns its children anew.
    node.setContentSize(width, node.height);
  }

  /** The title makes way for the counters. */
  updateTitle(): void {
    const { title } = this;
    if (!title) return;
    const box = title.getGlobalBoundingBox();
    const counters =
      (
        director.getRunningScene() as { sceneComponent?: SceneComponent } | null
      )?.sceneComponent?.getAvoidNodes(['MenuBarItem']) ?? [];
    const covers = (node: Node) =>
      node.isDisplayed() && UI.rectsIntersection(box, [node.getGlobalBoundingBox()]);
    title.setVisible(this.titleVisibility ?? !counters.some(covers));
  }

  rememberTitle(): void {
    this.titleVisibility = this.title?.visible;
  }

  private find(name: string): Node | undefined {
    return ComponentUtils.findChildByName(this.node, name);
  }
}
