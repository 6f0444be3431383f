/*
 * Puts a tinted frame and a mark on a skeleton whose pictures are drawn at a wrong size, as long
 * as the debug flag is on. watch analyzes the node and makes or removes the highlight whenever the
 * flag changes. A click on the mark asks the focus manager for a turn, and the panel is created
 * when that is granted. The highlight holds the one open panel and closes it when it leaves the
 * scene.
 */
import { NineSliceSprite, Sprite } from '#engine';
import { bundles, type PointerHandler, type Spine, UI, vandrel, whenAllInitialized } from '#game';
import { type Analysis, analyze, getPreviewEntries, getPreviewSeverity, getSeverityColor } from './analysis';
import { SpineScaleDetails } from './SpineScaleDetails';
import { getAnimationScales, getScaleSeverity, groupScalesByRegion, sampleAnimation } from './scales';

declare module '../../../../game/player/Flags' {
  interface FlagValues {
    debugScaleHighlight: boolean;
  }
}

/** A frame around a skeleton that draws pictures at another size than their own. Its mark opens the details. */
export class SpineScaleHighlight extends NineSliceSprite {
  static readonly analyze = analyze;
  static readonly getPreviewSeverity = getPreviewSeverity;
  static readonly getPreviewEntries = getPreviewEntries;
  static readonly getAnimationScales = getAnimationScales;
  static readonly groupScalesByRegion = groupScalesByRegion;
  static readonly sampleAnimation = sampleAnimation;
  static readonly getSeverityColor = getSeverityColor;
  static readonly getScaleSeverity = getScaleSeverity;

  readonly icon = new Sprite(bundles.spine_marks!.frames.scale_mark);
  readonly iconHandler: PointerHandler;
  panel?: SpineScaleDetails;

  /** Keeps the node's highlight in step with the flag. */
  static watch(node: Spine): void {
    // Initialization may finish after the node has been cleaned up; this keeps the callback from
    // marking it then.
    let isGone = false;
    node.addCleaner(() => {
      isGone = true;
    });
    const refresh = () => {
      // The old highlight goes first, so a second run can't leave two of them, and turning the
      // flag off ends here.
      node.scaleHighlight?.removeFromParent();
      node.scaleHighlight = undefined;
      const result = vandrel.flags.get('debugScaleHighlight') ? analyze(node) : undefined;
      if (!result?.severity) return;
      node.scaleHighlight = new SpineScaleHighlight(node, result);
      node.addChild(node.scaleHighlight, 1);
    };
    whenAllInitialized(() => {
      if (isGone) return;
      refresh();
      vandrel.flags.on('change:debugScaleHighlight', refresh, node);
    });
  }

  constructor(
    readonly source: Spine,
    readonly result: Analysis,
  ) {
    const frame = bundles.dev_resources!.frames.border!;
    super(frame, UI.getScale9Rect(frame, UI.Scale9Rect.TwoPixelY));
    const { icon } = this;
    const { width, height, vertexMarks: below } = source;
    const tint = getSeverityColor(result.severity!)!;
    this.setAnchorPoint(0, 0);
    this.setContentSize(width, height);
    this.setColor(tint);
    // Lifts the mark above the vertex marks if the skeleton has them. With those 40 high and the
    // icon 30 high, both anchored at 0.5, the lift is 20 + 15 = 35.
    const lift = below ? below.height * (1 - below.anchorY) + icon.height * icon.anchorY : 0;
    icon.name = 'scaleMark';
    icon.setColor(tint);
    icon.setPosition(width, height + lift);
    this.addChild(icon);
    this.setCascadeOpacityEnabledRecursively();
    this.iconHandler = UI.onClick(icon, () => this.togglePanel());
  }

  togglePanel(): void {
    if (this.panel) {
      this.closePanel();
      return;
    }
    const action = (release: () => void) => {
      // The turn may come later than the click. If the highlight has gone from the screen by then,
      // the focus is handed back at once, or it would stay taken with no panel to release it.
      if (!this.isDisplayed()) {
        release();
        return;
      }
      this.panel = new SpineScaleDetails(this);
      this.iconHandler.options.swallowEvents = true;
      this.panel.open(release);
    };
    vandrel.focusManager.display({ focus: 'SpineScaleDetails', stack: true, keepControls: true, action });
  }

  closePanel(): void {
    const { panel } = this;
    if (!panel) return;
    // Cleared before close(), so that a repeated call during the removal finds no panel and the
    // focus is released once.
    this.panel = undefined;
    this.iconHandler.options.swallowEvents = false;
    panel.close();
  }

  /**
   * The panel is a child of the scene and not of this node, so it wouldn't go away along with it.
   */
  override onExit(): void {
    super.onExit();
    this.closePanel();
  }
}
