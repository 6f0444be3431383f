/*
 * Draws a bag at the lower right of the screen and registers it as the default target for rewards.
 * The constructor builds the picture, registers the target and sets scale and place; afterwards
 * `onResize` renews the scale and `onShow` starts the animation.
 */
import { type AlignmentRule, Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

/**
 * The scales are lists from which `forMode` picks the entry for the current layout.
 */
const STYLE = defineStyles('TreasureBag', {
  width: 210,
  height: 210,
  scale: [0.8, 1, 1],
  mobileScale: [0.65, 0.8, 0.8],
  animation: { x: { align: 'center', dx: -2 }, y: { align: 'center', dy: -8 } } as AlignmentRule,
  position: { x: { align: 'right', dx: -10 }, y: { align: 'bottom', dy: 200 } } as AlignmentRule,
  hideVertical: false,
  background: true,
});

/** Takes the rewards that have no place of their own on the screen, and comes into view for them. */
export class TreasureBagIcon extends Node {
  /**
   * One above the windows, so the bag stays visible while a window is open.
   */
  static readonly ZORDER = WindowComponent.WINDOWS_ZORDER + 1;

  private readonly bag = new Spine(bundles.treasurebag!.jsons.treasurebag_json!);

  constructor() {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.width, STYLE.height);
    // Added before the bag, so it is drawn behind it.
    if (STYLE.background) {
      const ground = new Sprite(bundles.treasurebag!.frames.treasurebag_bg_png);
      this.addChild(ground);
      ground.setAlignment(CENTER);
    }
    this.addChild(this.bag);
    this.bag.setAlignment(STYLE.animation);
    vandrel.aims.registerTarget('default', this, { withoutDelta: true, controls: ['treasureBag'] });
    this.setLocalZOrder(TreasureBagIcon.ZORDER);
    // Called by hand once, so the bag has its scale before the first resize.
    this.onResize();
    // The node that hides it takes this place over.
    this.setAlignment(STYLE.position);
  }

  onResize(): void {
    // `baseScale` is kept along with the scale itself, and both have to change together.
    this.baseScale = forMode(connector.info.isMobile ? STYLE.mobileScale : STYLE.scale);
    this.setScale(this.baseScale);
  }

  onShow(): void {
    this.bag.setAnimation(0, 'animation');
  }
}
