/*
 * Answers the questions a framed window's prefab asks while it is built: which title, content,
 * padding, images and buttons it gets. The options hold unresolved descriptions, and each method
 * resolves its own when called, against the component's context. The view alone is resolved early,
 * in onCreate(), and is used later to close the window.
 */
import type { FrameHandle, NineSliceSprite, Node } from '#engine';
import {
  type BuildContext,
  ComponentMap,
  type NodeDescription,
  type PaddingLike,
  PrefabBuilder,
  ScriptComponent,
  UI,
  vandrel,
  WindowComponent,
  WindowTitle,
} from '#game';

const { resolveCallback, resolveFont, resolveNode, resolveProperty, resolveSrc, resolveText } = PrefabBuilder;

interface Options {
  view: unknown;
  name: unknown;
  title: unknown;
  titleFont: unknown;
  help: unknown;
  content: unknown;
  noPadding: unknown;
  framePadding: unknown;
  contentPadding: unknown;
  bg: unknown;
  foreground: unknown;
  closeButton: unknown;
}

/** Gives the framed window its parts, as the window's own prefab describes them. */
export class WindowWithBgPropertySource extends ScriptComponent<Options> {
  declare view: Node;

  override onCreate(): void {
    this.view = resolveProperty<Node>(this.options.view, this.context);
  }

  getName(): string {
    return resolveProperty<string>(this.options.name, this.context);
  }

  getTitle({ config }: BuildContext): WindowTitle | undefined {
    const { options, context } = this;
    const text = resolveText(options.title, context);
    // An empty or missing text gives no title node at all, rather than an empty banner.
    if (!text) return undefined;
    // This flag comes from the description of the node being built, not from the options, so the
    // same source can serve titles with and without a help button.
    const wantsHelp = resolveProperty<boolean>((config as NodeDescription).withHelpButton, context);
    const help = wantsHelp ? resolveCallback<() => void>(options.help, context) : undefined;
    const font = resolveFont(options.titleFont, context);
    const title = new WindowTitle(true, font ? { text, font } : text, help);
    title.setVisible(true);
    return title;
  }

  getContent(): Node | undefined {
    return resolveNode(this.options.content as NodeDescription, this.context);
  }

  getContentPadding(): PaddingLike {
    const { noPadding, framePadding, contentPadding } = this.options;
    const isBare = resolveProperty<boolean>(noPadding, this.context);
    // A bare window takes the frame's padding in place of the content's; the two are not added up.
    return resolveProperty<PaddingLike>(isBare ? framePadding : contentPadding, this.context);
  }

  getBg(): FrameHandle {
    const image = resolveSrc<FrameHandle>(this.options.bg, this.context);
    // A skin may replace the background; the window's own image serves when the skin has none.
    return vandrel.skins.getSlot('windowBg', { image }) ?? image;
  }

  withForeground(): boolean {
    return Boolean(resolveSrc(this.options.foreground, this.context));
  }

  getForeground(): NineSliceSprite {
    // Expects an image, so withForeground() has to be asked first.
    const image = resolveSrc<FrameHandle>(this.options.foreground, this.context);
    return UI.createScale9Sprite(image, UI.Scale9Rect.TwoPixelXY);
  }

  withHelpButton(): boolean {
    return Boolean(resolveCallback(this.options.help, this.context));
  }

  helpButtonClicked(): void {
    // Calls the result unchecked, so it belongs behind withHelpButton().
    resolveCallback<() => void>(this.options.help, this.context)();
  }

  withCloseButton(): boolean {
    // Just an explicit false removes the button; a window that says nothing about it gets one.
    return resolveProperty(this.options.closeButton, this.context) !== false;
  }

  closeButtonClicked(): void {
    // The view must carry a WindowComponent, which does the actual closing.
    ComponentMap.get(this.view, WindowComponent)!.closeWindow();
  }
}
