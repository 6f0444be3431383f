import type { AlignmentRule, NineSliceSprite, Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { throwAsync } from '../../core/errors';
import { ComponentMap } from '../../media/ComponentMap';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { onClick } from '../../ui/input/pointers';
import type { PerMode } from '../../ui/layout/forMode';
import { forMode } from '../../ui/layout/forMode';
import { FONTS } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { localize, resolveSize } from '../prefabs/values';
import { CloseRoundButton } from '../windows/closeButtons';
import { WindowComponent } from '../windows/WindowComponent';
import { ComponentUtils } from './ComponentUtils';
import { ScriptComponent } from './ScriptComponent';
import type { WindowNode } from './WindowNode';

const DEFAULTS = {
  minTitleWidth: 600,
  titleHeight: 110,
  titleTextPadding: 220,
  titleTextDy: 22,
  tapToContinueY: 40,
};

/** A text that begins with "#" names a component of the prefab and a method that gives the value. */
export interface WithoutBgStyles {
  withShadow?: boolean;
  titleText?: unknown;
  titleScale9Type?: keyof typeof Scale9Rect;
  /** The plate is as wide as its text asks. */
  titleFitText?: boolean;
  titleWidth?: number;
  titleMinWidth?: number;
  titleHeight?: number;
  titleTextPadding?: number;
  titleTextDy?: number;
  titleDy?: PerMode<number>;
  contentPadding?: { top?: number; bottom?: number; x?: number };
  tapToContinue?: unknown;
  tapToContinueY?: number;
  noCloseButton?: boolean;
  closeButton?: { parent?: 'window'; position?: AlignmentRule; scale?: PerMode<number> };
}

export interface WithoutBgOptions {
  view?: unknown;
  styles?: unknown;
  contentName?: string;
}

/** Lays out a window that has no frame: a title plate above the content, and a way to close it. */
export class WithoutBgComponent extends ScriptComponent<WithoutBgOptions> {
  static readonly DEFAULTS = DEFAULTS;

  view!: WindowNode;
  styles!: WithoutBgStyles;
  private plate?: NineSliceSprite;
  private title?: LabelTTF;
  private tapToContinue?: LabelTTF;

  override onCreate(): void {
    const { options, context } = this;
    this.view = resolveProperty(options.view, context);
    this.styles = resolveProperty<WithoutBgStyles | undefined>(options.styles, context) ?? {};
    this.view.withShadow = this.styles.withShadow !== false;
  }

  /** Unlike the references of a prefab, these methods are called without a context. */
  resolveStyle(value: unknown): unknown {
    if (typeof value !== 'string' || !value.startsWith('#')) return value;
    const [source = '', method = ''] = value.slice(1).split('.');
    const sources = (this.context.propertySources ?? {}) as Record<string, Record<string, () => unknown>>;
    if (sources[source] && method in sources[source]) return sources[source][method]?.();
    throwAsync(`Cannot resolve style "${value}" - available sources: ${Object.keys(sources).join(', ')}`);
    return undefined;
  }

  override onAttach(): void {
    const { styles } = this;
    const text = localize(this.resolveStyle(styles.titleText)) as string | undefined;
    if (text) this.addTitle(text);
    if (this.resolveStyle(styles.tapToContinue)) this.addTapToContinue();
    else if (!styles.noCloseButton) this.addCloseButton();
    this.onResize();
  }

  override onResize(): void {
    const { node, view, styles } = this;
    const scene = vandrel.resolution.getSceneSize();
    view.setContentSize(scene);
    view.setPosition(scene.width / 2, scene.height / 2);
    const content = ComponentUtils.findChildByName(node, this.options.contentName ?? 'content')!;
    reshape(content);

    const { top = 0, bottom = 0, x = 0 } = styles.contentPadding ?? {};
    const above = resolveSize(top);
    const below = resolveSize(bottom);
    node.setContentSize(content.width + 2 * resolveSize(x), content.height + above + below);
    if (this.plate) this.fitPlate(this.plate, content.width);
    const { width: plateWidth = 0, height: plateHeight = 0 } = this.plate ?? {};
    // A long title makes a plate that is wider than the content.
    const width = Math.max(node.width, plateWidth);
    const scale = Math.min(1, scene.width / width, scene.height / (node.height + plateHeight));
    node.setScale(scale);
    node.setPosition(view.width / 2, view.height / 2 - (scale * plateHeight) / 2);
    content.setPosition(node.width / 2, (node.height - above + below) / 2);
    const titleDy = resolveSize(forMode(styles.titleDy ?? 0));
    this.plate?.setPosition(node.width / 2, node.height + titleDy + plateHeight / 2);
    this.tapToContinue?.setPosition(view.width / 2, this.length('tapToContinueY'));
    this.placeCloseButton();
  }

  private length(name: Exclude<keyof typeof DEFAULTS, 'minTitleWidth'>): number {
    return resolveSize(this.styles[name] ?? DEFAULTS[name]);
  }

  private addTitle(text: string): void {
    const kind = this.styles.titleScale9Type;
    const frame = bundles.windows!.frames.window_title_bg_secondary_png!;
    this.plate = createScale9Sprite(frame, kind && Scale9Rect[kind]);
    this.plate.name = 'title';
    this.title = generateOnlyText(text, FONTS.NOBG_WINDOW_TITLE_TEXT ?? FONTS.WHITE_TITLE_TEXT!);
    this.plate.addChild(this.title);
    this.node.addChild(this.plate);
  }

  private fitPlate(plate: NineSliceSprite, contentWidth: number): void {
    const { styles } = this;
    const title = this.title!;
    const height = this.length('titleHeight');
    const textPadding = this.length('titleTextPadding');
    const narrowest = resolveSize(DEFAULTS.minTitleWidth);
    let width = styles.titleWidth ? resolveSize(styles.titleWidth) : Math.max(contentWidth, narrowest);
    if (styles.titleFitText) {
      title.fitTo(0, 0.8 * height);
      const least = styles.titleMinWidth ? resolveSize(styles.titleMinWidth) : narrowest;
      width = Math.max(title.width + 2 * textPadding, least);
    } else title.fitTo(width - textPadding, 0.8 * height);
    plate.setContentSize(width, height);
    title.setPosition(width / 2, height / 2 + this.length('titleTextDy'));
  }

  private addTapToContinue(): void {
    this.tapToContinue = generateOnlyText(Messages.get('Window.TapToContinue'), FONTS.WHITE_TEXT!);
    this.tapToContinue.name = 'tapToContinue';
    this.view.addChild(this.tapToContinue);
    onClick(this.view, () => this.close(), { interactiveScale: false });
  }

  private addCloseButton(): void {
    const button = new CloseRoundButton({ onClicked: () => this.close() });
    button.name = 'closeButton';
    const parent = this.styles.closeButton?.parent === 'window' ? this.view : (this.plate ?? this.node);
    parent.addChild(button);
  }

  private placeCloseButton(): void {
    const { position, scale } = this.styles.closeButton ?? {};
    const button = ComponentUtils.findChildByName(this.view, 'closeButton');
    if (!button) return;
    if (position) button.setAlignment(position);
    if (scale === undefined) return;
    button.baseScale = forMode(scale);
    button.setScale(button.baseScale);
  }

  private close(): void {
    ComponentMap.get(this.view, WindowComponent)?.closeWindow();
  }
}

/** The content may have changed since it was built. */
function reshape(content: Node & { reshape?(): void }): void {
  if (!content.reshape) return;
  content.reshape();
  for (const child of content.children) {
    child.setPosition(content.width / 2 - child.width * (0.5 - child.anchorX), child.y);
  }
}

registerComponent('WithoutBgComponent', WithoutBgComponent);
