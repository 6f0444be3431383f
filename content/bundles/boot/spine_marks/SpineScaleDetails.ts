/*
 * Builds and runs the panel that opens from a skeleton's mark: selectors on top, the preview with
 * its timeline on the left, the legend and a scrolling list of pictures on the right. The preview
 * holds the chosen animation and skin, and refresh compares them with what the rows were built
 * for. A difference rebuilds the content through render; otherwise the existing rows, outlines and
 * timeline just follow the pose. Fitting is a separate step, done when the screen size changes or
 * the content is new. The marker owns the panel, so closing goes through marker.closePanel, which
 * then calls close.
 */
import type { Animation, Node, Skeleton, SkeletonPose, Skin, SpriteFrame } from '#engine';
import {
  bundles,
  clamp,
  type FocusState,
  Layout,
  Scenes,
  ScrollView,
  type Spine,
  Transition,
  UI,
  vandrel,
} from '#game';
import { getPreviewEntries } from './analysis';
import { ImageOutline } from './ImageOutline';
import { ImageRow } from './ImageRow';
import { PreviewTimeline } from './PreviewTimeline';
import { arrangeIn, Box, COLORS, column, createLegend, createText, flush, row, S } from './panelParts';
import { ScalePreview } from './ScalePreview';
import { Selector } from './Selector';
import type { SpineScaleHighlight } from './SpineScaleHighlight';

const PADDING = S / 2;
/** Between the columns, between a thumbnail and its texts, and for the scroll bar. */
const GAPS = S + S / 2 + S;
/**
 * Widths of the texts beside a thumbnail: the layout is planned with the usual one, may shrink to
 * the least and takes spare room up to the most.
 */
const INFORMATION_WIDTH = { least: 240, usual: 300, most: 640 };
const NO_ANIMATION = 'Setup pose';
const NO_SKIN = 'No skin';

/** What has to be arranged anew when the screen changes. */
interface Content {
  selectors: Selector[];
  separators: Box[];
  legend: Layout;
  list: Layout;
  header: Layout;
  left: Layout;
  right: Layout;
  body: Layout;
}

/** Lists the pictures that a skeleton draws at another size than their own, beside a copy that can be wound. */
export class SpineScaleDetails extends Layout {
  readonly source: Spine;
  readonly animationPreview: ScalePreview;
  readonly animationSpine: Skeleton;
  readonly animations: readonly Animation[];
  /** What the rows, the timeline and the list are built for. */
  animation?: Animation;
  skin?: Skin;
  rowsByRegion = new Map<string, ImageRow>();
  timeline!: PreviewTimeline;
  pngScroll!: ScrollView;
  /** Outline of the thumbnail under the mouse. */
  outline?: ImageOutline;
  /** Outline of the thumbnail that was clicked. */
  overlay?: ImageOutline;
  private readonly animationFrames: Map<string, SpriteFrame>;
  private readonly selectorLabelWidth: number;
  private readonly background = new Box(0, 0);
  private content!: Content;
  private releaseFocus?: () => void;
  private focusState?: FocusState;
  /**
   * The screen size that the content was last fitted to. An empty string matches no size and so
   * forces a new fit.
   */
  private fittedTo = '';

  constructor(readonly marker: SpineScaleHighlight) {
    super(null, { direction: UI.VERTICAL, margin: PADDING, padding: PADDING });
    this.name = 'SpineScaleDetails';
    this.source = marker.source;
    const preview = this.createAnimationPreview();
    this.animationPreview = preview;
    this.animationSpine = preview.skeleton;
    this.animations = preview.animations;
    this.animationFrames = preview.getFrames();
    const names = [
      NO_ANIMATION,
      NO_SKIN,
      ...[...preview.animations, ...preview.skins].map(({ name }) => name),
    ];
    // Measured over all names at once, so that the arrows don't move under the pointer when a
    // longer or shorter name comes up.
    this.selectorLabelWidth = Math.ceil(Math.max(...names.map((name) => createText(name).width))) + 1;
    this.background.setAnchorPoint(0, 0);
    // Not an item of the layout.
    this.addProtectedChild(this.background, -1);
  }

  open(releaseFocus: () => void): void {
    const { focusManager, pointerManager } = vandrel;
    const { marker } = this;
    this.releaseFocus = releaseFocus;
    // Kept to tell later whether the focus is still the panel's own; hasPanelFocus compares by
    // identity.
    this.focusState = focusManager.getState();
    Scenes.GetRunningScene()!.addChild(this, Transition.ZORDER - 1);
    // The mark stays reachable beside the panel, so that a second click on it can close the panel.
    focusManager.setEventNodes([this, marker.icon]);
    pointerManager.create(this, {
      swallowEvents: true,
      interactiveScale: false,
      // What a button or the list has taken is theirs.
      filter: (touch) => !touch.nodes,
      onMouseScroll() {},
      onOuterTouch: (touch) => {
        // While the seek bar holds the focus, a touch on the panel comes here too.
        if (!this.hasPanelFocus() || this.hasTouch(touch) || marker.icon.hasTouch(touch)) return false;
        marker.closePanel();
        return true;
      },
    });
    // Builds and places the content at once, as the first scheduled update comes later.
    this.refresh();
    this.scheduleUpdate(1);
  }

  /** A drag that began in the panel holds a focus of its own. */
  hasPanelFocus(): boolean {
    const state = vandrel.focusManager.getState();
    // Climbs the parents until it meets the panel or runs out of nodes, so a drag counts when any
    // of its event nodes lies inside.
    const isInside = (node: Node | null): boolean =>
      node === this || (node !== null && isInside(node.parent));
    return state === this.focusState || (state.focus === 'dragging' && state.eventNodes.some(isInside));
  }

  override update(): void {
    // Runs on each update: the panel goes away by itself when its source is no longer displayed or
    // something else has taken the focus.
    if (this.source.isDisplayed() && this.hasPanelFocus()) this.refresh();
    else this.marker.closePanel();
  }

  close(): void {
    this.removeFromParent();
    this.releaseFocus!();
  }

  refresh(): void {
    const { animation, skin } = this.animationPreview;
    // Missing content means the first call. On a change the outlines go before render, because
    // they belong to rows that render replaces and unpinning needs the old row's badge.
    if (!this.content || animation !== this.animation || skin !== this.skin) {
      this.removeOverlay();
      this.removeOutline();
      this.animation = animation;
      this.skin = skin;
      this.render();
    }
    // Comes after a possible render, which clears fittedTo, so new content is fitted before it is
    // shown.
    this.center();
    // One pose is worked out here and shared by the rows and both outlines, so they agree with
    // each other.
    const pose = this.animationSpine.updatePose();
    this.updateRows(pose);
    for (const outline of [this.outline, this.overlay]) outline?.updateOutline(outline.row.listShown(pose));
    this.timeline.refresh();
  }

  private updateRows(pose: SkeletonPose): void {
    for (const imageRow of this.rowsByRegion.values()) imageRow.showPose(pose);
  }

  // Outlines

  private createOutline(region: string, isPinned: boolean): ImageOutline {
    return new ImageOutline(this.animationPreview, this.rowsByRegion.get(region)!, isPinned);
  }

  private showOutline(region: string): void {
    this.removeOutline();
    this.outline = this.createOutline(region, false);
  }

  /** With a region, only if it is that one's. */
  private removeOutline(region?: string): void {
    // When the mouse goes from one thumbnail to the next, the old one's mouse-out may arrive after
    // the new one's mouse-over. It must not take away the outline that has just been made.
    if (region && this.outline?.row !== this.rowsByRegion.get(region)) return;
    this.outline?.detachOutline();
    this.outline = undefined;
  }

  private toggleOverlay(region: string): void {
    // Has to be read before removeOverlay clears the overlay. A click on the pinned thumbnail
    // unpins it; a click on another moves the pin there.
    const wasPinned = this.overlay?.row === this.rowsByRegion.get(region);
    this.removeOverlay();
    if (wasPinned) return;
    this.overlay = this.createOutline(region, true);
    this.overlay.row.pinnedBadge.setVisible(true);
  }

  private removeOverlay(): void {
    this.overlay?.row.pinnedBadge.setVisible(false);
    this.overlay?.detachOutline();
    this.overlay = undefined;
  }

  // Building

  private createAnimationPreview(): ScalePreview {
    return new ScalePreview(this.source, this.marker.result.images);
  }

  private createTimeline(): PreviewTimeline {
    return new PreviewTimeline(this.animationPreview);
  }

  private createRow(region: string, entry: ImageRow['entry']): ImageRow {
    const imageRow = new ImageRow(entry, this.animationFrames.get(region)!);
    // The thumbnail and the link's label both show the outline. A row may have no link, and then
    // the thumbnail alone does.
    for (const node of [imageRow.thumbnail, imageRow.link?.label]) {
      if (!node) continue;
      UI.applyHover(node, {
        interactiveScale: false,
        onMouseOver: () => this.showOutline(region),
        onMouseOut: () => this.removeOutline(region),
      });
    }
    UI.onClick(imageRow.thumbnail, () => this.toggleOverlay(region), { interactiveScale: false });
    return imageRow;
  }

  private createSelector(name: 'animation' | 'skin', value: string, choices: number): Selector {
    const { animationPreview: preview } = this;
    const change = (step: number) =>
      name === 'skin' ? preview.changeSkin(step) : preview.changeAnimation(step);
    // With fewer than two choices no callback is given, which turns the arrows off.
    return new Selector(name, value, this.selectorLabelWidth, choices > 1 ? change : undefined);
  }

  private createHeader(): Selector[] {
    return [
      this.createSelector('animation', this.animation?.name ?? NO_ANIMATION, this.animations.length),
      this.createSelector('skin', this.skin?.name ?? NO_SKIN, this.animationPreview.skins.length),
    ];
  }

  private render(): void {
    const { animationPreview: preview, source, animation, skin } = this;
    // Reads this.animation and this.skin, so refresh sets them before it calls this.
    const selectors = this.createHeader();
    const entries = [...getPreviewEntries(source, this.marker.result.images, animation, skin)];
    this.rowsByRegion = new Map(entries.map(([region, entry]) => [region, this.createRow(region, entry)]));
    const rows = [...this.rowsByRegion.values()];
    // One separator fewer than rows: three rows get two, and the last row is paired with
    // undefined.
    const separators = rows.slice(1).map(() => new Box(1, 1, COLORS.COLOR_GRAY));
    const items = rows.flatMap((imageRow, index) => [imageRow, separators[index]]);
    const list = new Layout(rows.length ? items : [createText('No scale issues found')], {
      direction: UI.VERTICAL,
      margin: S / 4,
      padding: { right: S },
    });
    this.pngScroll = new ScrollView(list, {
      direction: ScrollView.DIR_VERTICAL,
      bounceEnabled: false,
      childrenVisibility: false,
      customScrollbar: { image: bundles.pixel!.frames.pixel_png, opacity: 180 },
    });
    this.pngScroll.setBarPadding({ sidePadding: S / 2, cornerPadding: 0 });

    // The preview outlives the rebuild, with its animation and time, so it is taken out of the old
    // column before it joins the new one. The timeline is made anew around it.
    preview.removeTemporarily(false);
    this.timeline = this.createTimeline();
    const legend = createLegend();
    const header = column(selectors, S / 4);
    const left = column([preview, this.timeline], S / 4);
    const right = column(flush([legend, this.pngScroll]), S / 2);
    const body = row(flush([left, right]), S);
    this.content = { selectors, separators, legend, list, header, left, right, body };
    this.setItems([header, body]);
    this.setCascadeOpacityEnabledRecursively();
    this.fittedTo = '';
  }

  // Fitting to the screen

  private center(): void {
    const { x, y, width, height } = vandrel.resolution.getBgRect();
    const size = String([width, height]);
    // An unchanged size skips the costly fitting, and just the position is set again.
    if (size !== this.fittedTo) this.resizeContent(width, height);
    this.fittedTo = size;
    this.setPosition(x + width / 2, y + height / 2);
  }

  private resizeContent(screenWidth: number, screenHeight: number): void {
    const { selectors, separators, legend, header, left, right, body } = this.content;
    const { animationPreview: preview, timeline, rowsByRegion } = this;
    const { least, usual, most } = INFORMATION_WIDTH;
    // The panel shrinks as a whole when even a stacked timeline beside texts of the usual width
    // doesn't fit. If they need 800 and the screen has 600, the scale is 0.75. It doesn't grow
    // past 1.
    const scale = Math.min(1, screenWidth / (4 * PADDING + timeline.stackedWidth + GAPS + usual + 2 * S));
    this.setScale(scale);
    // From here on sizes are in the panel's own units, hence the division: 600 / 0.75 gives back
    // 800, less the padding.
    const width = screenWidth / scale - 4 * PADDING;
    // Must precede header.reshape() below, because a value that is made narrower may wrap and make
    // the header higher.
    for (const selector of selectors) selector.fitWidth(width);
    const height = screenHeight / scale - 4 * PADDING - header.reshape().height - PADDING;

    const columns = width - GAPS;
    // The timeline goes on one line if that leaves the usual width for the texts, and is stacked
    // otherwise.
    const isStacked = columns - usual < timeline.inlineWidth;
    // Asking for no width brings the timeline to its smallest, which the next lines read as
    // timeline.width.
    timeline.fitWidth(0, isStacked);
    // With columns of 700, a timeline of 420 leaves 280 for the texts. One of 500 would leave 200,
    // which is raised to 240.
    const needed = clamp(columns - timeline.width, least, usual);
    const sizes = [...this.animationFrames.values()].map(({ originalSize }) => originalSize);
    // At least 1, so that the divisions below hold up when there are no frames.
    const widest = Math.max(1, ...sizes.map((size) => size.width));
    const highest = Math.max(1, ...sizes.map((size) => size.height));
    // Thumbnails and preview share one scale, so that their sizes can be compared. The limits are,
    // in turn: both side by side, a thumbnail beside a timeline wider than the preview, a
    // thumbnail under the legend, and the preview above the timeline. With columns 800, needed
    // 300, widest 200, a preview of 400 and a timeline of 350, the first two are 500 / 600 = 0.83
    // and 150 / 200 = 0.75, so 0.75 wins unless a height is tighter.
    const limits = [
      (columns - needed) / (widest + preview.width),
      (columns - needed - timeline.width) / widest,
      (height - legend.height - S / 2) / highest,
      (height - timeline.height - S / 4) / Math.max(1, preview.height),
    ];
    // Too little room can make a limit zero or negative; the lower bound keeps the scale positive.
    // Pictures are not enlarged past their own size.
    const pictureScale = clamp(Math.min(...limits), 0.001, 1);
    preview.setScale(pictureScale);
    timeline.fitWidth(preview.width * pictureScale, isStacked);

    const thumbnails = widest * pictureScale;
    // The left column is measured after the preview and timeline have their final widths, and what
    // it leaves goes to the texts.
    const information = clamp(columns - thumbnails - left.reshape().width, needed, most);
    const rowWidth = thumbnails + S / 2 + information;
    for (const imageRow of rowsByRegion.values()) imageRow.fitWidth(thumbnails, pictureScale, information);
    for (const separator of separators) separator.resize(rowWidth, 1);
    arrangeIn(legend, rowWidth, S, S / 4);
    // Follows the fitting of rows, separators and legend, since their heights decide how long the
    // list is and how much room it has.
    this.resizeList(height - legend.height - S / 2);
    // From the inside out: each layout measures itself by the sizes of those within it.
    for (const layout of [right, body, this]) layout.reshape();
    this.resizeBackground();
  }

  private resizeBackground(): void {
    this.background.resize(this.width, this.height);
  }

  /** What was at the top of the view stays there. */
  private resizeList(room: number): void {
    const { pngScroll } = this;
    const { list } = this.content;
    // Taken before the list changes its height. With max.y 500 and a position of 300 it is 200; if
    // max.y becomes 700, the view goes to 700 - 200 = 500.
    const fromTop = pngScroll.max.y - pngScroll.getContainerPosition().y;
    list.reshape();
    // A short list gets its own height and a long one the room there is, but not less than 1.
    pngScroll.setContentSize(list.width, Math.max(1, Math.min(list.height, room)));
    pngScroll.updateInnerContent();
    pngScroll.scrollToPoint(pngScroll.normalizePoint({ x: 0, y: pngScroll.max.y - fromTop }));
  }
}
