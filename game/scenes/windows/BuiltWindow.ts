/*
 * Assembles the node tree of a window out of its params: buildWindow settles styles and name,
 * makes the loose parts, and then lets one of two builders nest the content. With a background,
 * content and buttons end up inside a frame; without one, the content stands bare and the buttons
 * or closing text get a block of their own. Title, help, ornaments, back key and persons follow,
 * since they hang on nodes made before. All parts are shared through fields of the window, so the
 * order of the steps matters. Subclasses supply `close`, which the default button, the cross and
 * the back key call.
 */
import type { FrameHandle, NineSliceSprite, Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { overrideStyles } from '../../bundles/styleOverrides';
import { type PaddingLike, paddingSubPadding, rectUnionPadding } from '../../core/geometry';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { VERTICAL, wrapWithPadding } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { HelpButton } from '../../ui/widgets/HelpButton';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { BottomButton } from './BottomButton';
import { Buttons } from './Buttons';
import { CloseButton, CloseRoundButton } from './closeButtons';
import type { ShareModel } from './companions';
import { Decors } from './Decors';
import { getEnlargement } from './enlargement';
import { Fireworks } from './Fireworks';
import { FittedWindow } from './FittedWindow';
import { TapToContinue } from './TapToContinue';
import { WindowOffer } from './WindowOffer';
import { type Persons, WindowPersons } from './WindowPersons';
import { WindowTitle } from './WindowTitle';
import type { WindowParams } from './windowParams';
import { WINDOW_STYLE, type WindowStyles } from './windowStyles';

/**
 * Affects types only: the two slots merge into SkinSlots, and `getSlot` is asked for them in
 * buildWindow and createBackground.
 */
declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    windowDecors: Record<string, boolean>;
    windowBg: FrameHandle;
  }
}

/** The cross in a corner, or the text under a window without a frame. */
type CloseControl = Node & { show(): void; hide(instant?: boolean): void };

const HALF_SECOND = 0.5;
/**
 * Far below the other children of the frame, whose order is 1 or more here, so the background is
 * drawn behind them.
 */
const BACKGROUND_ZORDER = -1000;
/** A small wish beside the reward that the player looks at. */
const SHARE_OPACITY = 180;

const withZ = <T extends Node>(node: T, zOrder: number): T => {
  node.setLocalZOrder(zOrder);
  return node;
};

/** How a window is put together from what its class tells about it. */
export abstract class BuiltWindow extends FittedWindow {
  /**
   * `declare` gives a type and emits no field, so a value that a base constructor has stored here
   * is not reset.
   */
  declare params: WindowParams;
  declare windowTitle?: WindowTitle;
  helpButton?: HelpButton;
  debugId?: string;
  content!: Node;
  withShadow!: boolean;
  closeButton?: CloseControl;
  shareCheckBoxModel?: ShareModel;
  shareCheckBox?: Node & { updateState(): void };
  loginOrInvite?: Node;
  /** The frame right after the build. */
  windowSize!: { width: number; height: number };
  /**
   * Stays undefined on a window that the back key does not close.
   */
  closeByHardwareBackButton?: () => void;

  /** For subclasses: who looks in from the side. */
  getPerson(): Persons | undefined {
    return undefined;
  }
  /**
   * buildWindow asks here and not at getPerson, so an override of this method has the last word.
   */
  protected findPersons(): Persons | undefined {
    return this.getPerson();
  }
  abstract close(): void;

  /** For a window that is on the screen already, so what `onShow` would bring in is there at once. */
  rebuildWindow(content: Node): void {
    // These nodes belong to the params and are used again, so they leave their old parents before
    // everything else is dropped. The single `button` is only settings, from which
    // createWindowButtons makes a new node.
    const { buttons = [], footNote } = this.params;
    for (const kept of [...buttons, footNote]) kept?.removeFromParent(false);
    this.removeAllChildren();
    // The stored params can pass through buildWindow again: `closeButtonDelay` is a number by now
    // and stays as it is.
    this.buildWindow({ ...this.params, content });
    this.onAfterResize();
    if (!this.params.customTitle) this.windowTitle?.setVisible(true);
    this.closeButton?.show();
  }

  buildWindow(params: WindowParams): void {
    // The delay may be a number or a flag: 2 stays 2, true becomes 0.5, and false or a missing
    // value becomes 0.
    const delay = params.closeButtonDelay ?? 0;
    this.params = {
      ...params,
      closeButtonDelay: typeof delay === 'number' ? delay : delay ? HALF_SECOND : 0,
    };
    // Must be set before any part is made, because `withBg` and the create methods below read it.
    this.styles = params.styles
      ? overrideStyles<WindowStyles>(WINDOW_STYLE, params.styles, true)
      : WINDOW_STYLE;
    const { styles } = this;
    const { title, help, closeButton, fireworks } = params;
    const titleText = typeof title === 'object' ? title.text : title;
    // An empty `params.name` is kept, while an empty title text gives way to 'window'.
    this.name = params.name ?? (titleText || 'window');
    this.debugId = this.name;
    this.content = params.content;
    // Either the params or the style can take the background away. The result picks the builder
    // and also the kind of close control.
    this.withBg = !params.noBackground && !styles.noBackground;
    this.withShadow = params.withShadow !== false;
    // Has to precede the create methods: they fill a field only when the params ask for that part,
    // and a node of the previous build would otherwise be laid out again.
    this.forgetParts();

    // Buttons, share box and close control come before the frame, because the builders put them
    // into their layouts.
    this.createWindowButtons();
    this.createShareCheckBox();
    if (closeButton !== false && styles.closeButton !== false) this.createCloseButton();
    if (params.loginOrInvite) this.loginOrInvite = vandrel.FBLoginOrInvite();
    if (this.withBg) this.createWindowWithBg();
    else this.createWindowWithoutBg();
    this.windowSize = this.window.getContentSize();
    // Without a background the title is already part of the column that createWindowWithoutBg has
    // made.
    if (this.withBg && title) {
      this.createWindowTitle();
      this.window.addChild(this.windowTitle!);
      this.windowTitle!.refresh(this.window);
    }
    // If the style puts help into the title, createWindowTitle has handed the callback over there.
    if (help && !styles.HelpButton.lovesTitle) this.createHelpButton();
    // Waits until now because the cross becomes a child of the frame, which did not exist when the
    // cross was made.
    this.placeCloseButton();

    const decors = vandrel.skins.getSlot('windowDecors', {
      decors: styles.decors,
      window: this,
      level: params.level,
    });
    // The constructor of Decors looks at title, background, foreground and buttons to decide what
    // can hang where, so all of them must be in their fields.
    if (decors) this.decors = new Decors(this, decors);
    // Only an explicit false in the params removes the back key, and `closeByHardwareBackButton`
    // brings it back. A style that hides the close control leaves the key working.
    if (closeButton !== false || params.closeByHardwareBackButton) {
      this.closeByHardwareBackButton = this.createListener(() => {
        if (vandrel.focusManager.checkEventNode(this)) this.close();
      });
    }
    if (fireworks) this.createFireworks();
    if (params.offerWindowButton) {
      // The pack leaves the window room to grow.
      const positioningStartOffset = (this.window.width * getEnlargement()) / 2;
      this.windowOffer = new WindowOffer(this, { ...params.offerWindowButton, positioningStartOffset });
    }
    const persons = this.findPersons();
    if (persons) {
      // `tapToContinue` is undefined in a framed window, so the list may have a gap.
      const avoided = [this.wrapper, this.tapToContinue];
      this.persons = new WindowPersons(persons, this as Node, avoided);
    }
    this.windowPadding = this.getWindowPadding();
  }

  /** What an earlier build has made is gone. */
  private forgetParts(): void {
    // Only the references go; rebuildWindow has detached the nodes before. The content, its
    // wrappers and the frame are not listed, as each build assigns them anew.
    this.buttons = undefined;
    this.shareCheckBox = undefined;
    this.shareCheckBoxModel = undefined;
    this.closeButton = undefined;
    this.loginOrInvite = undefined;
    this.windowFooter = undefined;
    this.tapToContinue = undefined;
    this.windowTitle = undefined;
    this.helpButton = undefined;
    this.decors = undefined;
    this.fireworks = undefined;
    this.windowOffer = undefined;
    this.persons = undefined;
    this.bg = undefined;
    this.foreground = undefined;
  }

  // With paper and wood

  createWindowWithBg(): void {
    // Nests from the inside out: the column of items, the style's padding around it, the border
    // around that, and the wrapper that stands in the middle of the window.
    const { styles, params, buttons } = this;
    const items = [this.content, this.shareCheckBox, buttons];
    this.contentItems = new Layout(items, { direction: VERTICAL, margin: styles.margin });
    const inner = forMode(styles.padding);
    const around = params.noPadding ? undefined : (inner as PaddingLike);
    this.contentWrapper = withZ(wrapWithPadding(this.contentItems, around), 1);
    this.window = withZ(wrapWithPadding(this.contentWrapper, this.getBorderPadding()), 1);
    wrapWithPadding(this.window, this.getWindowMinPadding(this.window), true);
    this.bg = this.createBackground();
    this.window.addChild(this.bg);
    this.adjustBackground();
    this.addWrapper(wrapWithPadding(this.window, 0));

    // An image from the params wins over that of the style; with neither there is no foreground.
    const image = params.foreground ?? styles.Foreground?.image;
    if (image) {
      this.foreground = this.createForeground(image);
      this.window.addChild(this.foreground);
      this.adjustForeground();
    }
    // The row was laid out in the column first, so room is reserved for it. It then moves to the
    // frame without changing its place, and Buttons.arrange spreads it over the frame's width from
    // then on. Its position in the column must be noted before the move, as the coordinates change
    // with the parent.
    if (buttons) {
      buttons.contentItemsPosition = buttons.getPosition();
      buttons.replaceParentSamePlace(this.window);
    }
    if (this.tabs?.visible) this.makeRoomForTabs(this.tabs);
    this.createWindowFooter();
  }

  private makeRoomForTabs(tabs: NonNullable<FittedWindow['tabs']>): void {
    // Measures how far the tabs reach beyond the content and subtracts what the border leaves
    // anyway: tabs that stick out by 50 over a border of 20 need 30 more. Global boxes make the
    // two comparable whatever their parents are.
    const sticksOut = rectUnionPadding(
      this.contentWrapper.getGlobalBoundingBox(),
      tabs.getGlobalBoundingBox(),
    );
    this.contentWrapperPadding = paddingSubPadding(sticksOut, this.getBorderPadding());
    wrapWithPadding(this.contentWrapper, this.contentWrapperPadding, true);
    tabs.moveUpParent = this.foreground ?? this;
  }

  createBackground(): NineSliceSprite {
    const { image, scale9, opacity } = this.styles.Background;
    const { level } = this.params;
    // The skin's picture goes first. A style without an image therefore needs a skin that provides
    // one.
    const skinned = vandrel.skins.getSlot('windowBg', { image, level });
    const background = createScale9Sprite(skinned ?? image!, scale9);
    // Compared with undefined so that an opacity of 0 counts as well.
    if (opacity !== undefined) background.setOpacity(opacity);
    return withZ(background, BACKGROUND_ZORDER);
  }

  createForeground(image: FrameHandle): NineSliceSprite {
    const foreground = createScale9Sprite(image, Scale9Rect.TwoPixelXY);
    foreground.setAnchorPoint(0, 0);
    return withZ(foreground, 1);
  }

  // Without

  createWindowWithoutBg(): void {
    const { styles } = this;
    // A round close button is no text and stays out of this block; placeCloseButton adds it to the
    // window itself.
    const text = this.closeButton instanceof TapToContinue ? this.closeButton : undefined;
    if (this.buttons || text) {
      this.tapToContinue = new Layout([this.buttons, text], {
        direction: VERTICAL,
        margin: styles.Footer.margin,
        padding: styles.TapToContinue.padding,
      });
      // Lets a fade of the block reach the buttons and the text in it.
      this.tapToContinue.setCascadeOpacityEnabledRecursively();
      this.addChild(this.tapToContinue, 2);
    }
    // The same chain of nodes as in the framed build, only without padding, so code that reads
    // these fields works with both.
    this.contentItems = wrapWithPadding(this.content, 0);
    this.contentWrapper = wrapWithPadding(this.contentItems, 0);
    this.window = withZ(wrapWithPadding(this.contentWrapper, 0), 1);
    if (this.params.title) this.createWindowTitle();
    const column = [this.windowTitle, this.window];
    this.addWrapper(new Layout(column, { direction: VERTICAL, margin: styles.titleMargin }));
    if (this.windowTitle) {
      this.windowTitle.margin = styles.titleMargin;
      this.windowTitle.refresh(this.window);
    }
    this.createWindowFooter();
  }

  private addWrapper(wrapper: Node): void {
    this.wrapper = wrapper;
    wrapper.avoidNode = 'Window';
    wrapper.setPosition(this.width / 2, this.height / 2);
    this.addChild(wrapper, 1);
  }

  // Parts of both

  createWindowButtons(): void {
    const { button, buttons = [] } = this.params;
    // A copy, because `unshift` on the array of the params would add one more button with each
    // rebuild.
    const row = [...buttons];
    if (button) {
      // A given `onPressed` replaces the closing, so such a handler has to close the window itself
      // if it should go.
      const { onPressed, ...settings } = button;
      row.unshift(new BottomButton({ ...settings, onClicked: onPressed ?? (() => this.close()) }));
    }
    if (row.length) this.buttons = new Buttons(row);
  }

  createWindowTitle(): void {
    const { title, help } = this.params;
    const inPlate = this.styles.HelpButton.lovesTitle ? help : undefined;
    this.windowTitle = new WindowTitle(this.withBg, title!, inPlate);
  }

  createWindowFooter(): void {
    const { styles, params, shareCheckBox, withBg } = this;
    if (!withBg) shareCheckBox?.setOpacity(SHARE_OPACITY);
    // In a framed window the share box stands among the contents; only a bare one carries it,
    // dimmed, in the footer.
    const share = withBg ? undefined : shareCheckBox;
    const items = [params.footNote, share, this.loginOrInvite].filter((item) => item !== undefined);
    if (!items.length) return;
    this.windowFooter = new Layout(items, { direction: VERTICAL, margin: styles.Footer.margin });
    this.addChild(this.windowFooter, 2);
    this.windowFooter.setAlignment(styles.Footer);
  }

  private createShareCheckBox(): void {
    const { ShareCheckBoxModel, ShareCheckBox } = vandrel;
    const { shareId } = this.params;
    // Both fields stay undefined then, and the layouts go without the box.
    if (!shareId || !ShareCheckBoxModel.isAvailable()) return;
    const model = new ShareCheckBoxModel(shareId, this);
    this.shareCheckBoxModel = model;
    this.shareCheckBox = new ShareCheckBox(model);
  }

  createCloseButton(): void {
    const { tapToContinueText = 'Window.TapToContinue', notCloseByTouchInShadow } = this.params;
    const options = { onClicked: () => this.close(), styles: this.styles.CloseButton };
    // A framed window gets the cross. A bare one gets a round button if a tap in the shadow must
    // not close it, and otherwise the text, which receives no click handler here.
    if (this.withBg) this.closeButton = new CloseButton(options);
    else if (notCloseByTouchInShadow) this.closeButton = new CloseRoundButton(options);
    else this.closeButton = new TapToContinue({ text: Messages.get(tapToContinueText) });
    // The test of every window finds the control by this name, whichever kind it is.
    this.closeButton.name = 'closeButton';
  }

  /** The text stands in its block already. */
  private placeCloseButton(): void {
    const { closeButton } = this;
    if (closeButton instanceof CloseRoundButton) this.addChild(closeButton);
    else if (closeButton instanceof CloseButton) this.window.addChild(closeButton);
  }

  createHelpButton(): void {
    const type = BUTTON_STYLE.Images.help_button_transparent;
    this.helpButton = new HelpButton({ type, callback: this.params.help });
    this.window.addChild(this.helpButton);
    this.adjustHelpButton();
  }

  /**
   * Reads the style through `forMode` on each call, so calling it again after a change of mode
   * applies the matching scale and position.
   */
  adjustHelpButton(): void {
    const { helpButton } = this;
    if (!helpButton) return;
    const { scale, position, zOrder } = this.styles.HelpButton;
    helpButton.baseScale = forMode(scale);
    helpButton.setScale(helpButton.baseScale);
    helpButton.setAlignment(position);
    helpButton.setLocalZOrder(zOrder);
  }

  private createFireworks(): void {
    this.fireworks = new Fireworks();
    // Above the wrapper at 1 and the footer and text block at 2.
    this.addChild(this.fireworks, 4);
  }
}
