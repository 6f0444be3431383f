/*
 * Sizes a window's frame to its content and then scales and places the whole in the free part of
 * the screen. onCreate() resolves the view and the wanted ornaments, and onReady() hands the parts
 * to the ornaments through fields on the view. On a resize, onResize() first lays everything out
 * at natural size; onAfterResize() then measures the title, fits the frame between the other nodes
 * and updates the ornaments. The parts are found by name, so the prefab has to keep those names.
 */
import type { Node } from '#engine';
import {
  ComponentUtils,
  Decors,
  findShownUpMenu,
  getEnlargement,
  Layout,
  MaxScaleComponent,
  type Padding,
  type PaddingLike,
  PrefabBuilder,
  padding,
  paddingAddPadding,
  rectUnionPadding,
  ScriptComponent,
  UI,
  WINDOW_STYLE,
  type WindowOffer,
  WindowTitle,
} from '#game';
import { spreadOverScene } from './spreadOverScene';

const { resolveProperty } = PrefabBuilder;

interface View extends Node {
  withShadow?: boolean;
  withBg?: boolean;
  windowTitle?: Node;
  bg?: Node;
  foreground?: Node;
  window?: Node;
  windowOffer?: WindowOffer;
}

/** Lays the frame around the content, and fits both into the free part of the screen. */
export class WindowWithBgController extends ScriptComponent<{
  view: unknown;
  /** True for those of all windows. */
  decors?: unknown;
  windowPadding?: unknown;
}> {
  declare view: View;
  declare decors?: Record<string, boolean> | null;
  declare decorations?: Decors;

  override onCreate(): void {
    const { options, context } = this;
    this.view = resolveProperty<View>(options.view, context);
    this.view.withShadow = true;
    const decors = resolveProperty<true | typeof this.decors>(options.decors, context);
    // True stands for the full set from the window style; a record is taken as it is, and a
    // missing value means no ornaments at all.
    this.decors = decors === true ? WINDOW_STYLE.decors : decors;
  }

  private find(name: string): Node | undefined {
    return ComponentUtils.findChildByName(this.node, name);
  }

  private get background(): Node {
    return this.find('background')!;
  }

  private get title(): WindowTitle | undefined {
    const title = this.find('title');
    // A node of that name but of another class counts as no title, so the code below can rely on
    // refresh().
    return title instanceof WindowTitle ? title : undefined;
  }

  /** Ornaments ask the window for its parts. */
  override onReady(): void {
    const { view, decors } = this;
    if (!decors) return;
    // These fields must be filled before Decors is created, since the ornaments look for their
    // parts on the view.
    view.withBg = true;
    view.windowTitle = this.title;
    view.bg = this.background;
    view.foreground = this.find('foreground');
    view.window = this.find('contentWrapper');
    this.decorations = new Decors(view as ConstructorParameters<typeof Decors>[0], decors);
  }

  override onResize(): void {
    const { view, background, title } = this;
    spreadOverScene(view);
    const content = this.find('contentWrapper')!;
    // Reshaped before its size is read, or the frame would take the size of the old layout.
    if (content instanceof Layout) content.reshape();
    const { width, height } = content;
    background.setContentSize(width, height);
    background.setPosition(view.width / 2, view.height / 2);
    // The content and the foreground go to the middle of the frame, while the frame itself goes to
    // the middle of the view.
    content.setPosition(width / 2, height / 2);
    const foreground = this.find('foreground');
    foreground?.setContentSize(width, height);
    foreground?.setPosition(width / 2, height / 2);
    title?.refresh(background);
  }

  override onAfterResize(): void {
    const { view, background } = this;
    const middle = { x: view.width / 2, y: view.height / 2 };
    // Undoes the last fitting first. The title's overhang is measured in global boxes, so an old
    // scale would distort it.
    background.setScale(1);
    background.setPosition(middle);
    const { top, right, bottom, left } = this.getTitlePadding();
    // Centres frame and title as one. A title that sticks out 40 at the top, with nothing at the
    // other sides, moves the wished middle down by 20.
    const loved = { x: middle.x + (left - right) / 2, y: middle.y + (bottom - top) / 2 };
    UI.inflateToBoundaries(background, this.getOverlappingNodes(), {
      padding: this.getContentPadding(),
      lovesPosition: view.convertToWorldSpace(loved),
      maxScale: MaxScaleComponent.getMaxScale(view) * getEnlargement(),
    });
    // Comes last, as the ornaments depend on the final scale and place of the frame.
    this.decorations?.updateAll();
  }

  /** How far the title sticks out of the frame. */
  getTitlePadding(): Padding {
    const { title, background } = this;
    if (!title) return padding();
    return rectUnionPadding(background.getGlobalBoundingBox(), title.getGlobalBoundingBox());
  }

  getContentPadding(): Padding {
    const around = resolveProperty<PaddingLike>(this.options.windowPadding, this.context);
    // The title's overhang is added to the window's own padding, so the title also keeps clear of
    // the boundaries.
    return paddingAddPadding(this.getTitlePadding(), padding(around));
  }

  getOverlappingNodes(): Node[] {
    // Either node may be missing; the filter leaves just those that the window has to avoid.
    const nodes = [findShownUpMenu()?.node, this.view.windowOffer?.getOverlapNode()];
    return nodes.filter((node) => node !== undefined);
  }
}
