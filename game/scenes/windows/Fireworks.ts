import { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Spine } from '../../media/Spine';
import { fitToBox } from '../../ui/layout/fitting';
import { vandrel } from '../../vandrel';

const BUNDLE = 'fireworks';
const SMALLEST_SCALE = 0.6;

/** Confetti over a window. The window never waits for it: it bursts when the window has shown and it has loaded. */
export class Fireworks extends Node {
  started = false;

  constructor() {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.onResize();
  }

  override onEnter(): void {
    super.onEnter();
    const onSuccess = this.createListener(() => this.process());
    vandrel.bundleLoader.loadBundle(BUNDLE, { onSuccess, owner: this });
  }

  override onExit(): void {
    super.onExit();
    vandrel.bundleLoader.deleteBundle(BUNDLE, this);
  }

  onResize(): void {
    const { width, height } = vandrel.resolution.getSceneSize();
    this.setContentSize(width, height);
    for (const node of [this, ...this.children]) node.setPosition(width / 2, height / 2);
  }

  start(): void {
    if (this.started) return;
    this.started = true;
    this.process();
  }

  /** What flies already goes on to its end. */
  stop(): void {
    this.started = false;
  }

  process(): void {
    if (this.started && vandrel.bundleLoader.isLoaded(BUNDLE)) this.confettiAnimation();
  }

  confettiAnimation(): void {
    const confetti = new Spine(bundles.fireworks!.jsons.confetti_json!);
    // The tropical confetti is drawn for the whole screen, that of other skins for the window.
    if (vandrel.config.ui !== 'tropical')
      fitToBox(confetti, { width: this.parent?.width, minScale: SMALLEST_SCALE });
    confetti.setPosition(this.width / 2, this.height / 2);
    confetti.setAnimation(0, 'animation1');
    confetti.setCompleteListenerRemove();
    this.addChild(confetti);
    vandrel.effects.fire('ui.fireworks.confetti');
  }
}
