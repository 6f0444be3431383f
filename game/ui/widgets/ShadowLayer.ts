/*
 * Puts a black, half-transparent layer over the running scene and fades it in and out on events of
 * the shadow model. The flag show holds the wanted state, not the visible one: it changes as soon
 * as a fade is asked for, which makes repeated requests harmless. The layer adds itself to the
 * scene, but reacts to the model only after subscribeToModel.
 */
import { type Action, DelayTime, FadeTo, Hide, NineSliceSprite, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';
import { COLORS } from '../styles/colors';
import { defineStyles } from '../styles/styles';

const OPACITY = 150;
const DELAY_SECONDS = 0.8;
const SLOW_SECONDS = 0.4;
const FAST_SECONDS = 0.2;

const STYLE = defineStyles('ShadowLayer', { padding: 10 });

/** Darkens the scene behind an open window. */
export class ShadowLayer extends NineSliceSprite {
  /** Shown, or about to be. */
  show = false;

  constructor() {
    super(bundles.pixel?.frames.pixel_png);
    this.setColor(COLORS.BLACK);
    this.setAnchorPoint(0, 0);
    this.setOpacity(0);
    this.setVisible(false);
    this.onResize();
    getRunningScene()?.addChild(this);
  }

  subscribeToModel(): void {
    const { shadow } = vandrel;
    shadow.on('show', (delayed: unknown) => this.createShadow(delayed), this);
    shadow.on('hide', (slow: unknown) => this.deleteShadow(slow), this);
    shadow.on('moveUp', () => this.moveUp(), this);
    shadow.on('moveDown', () => this.moveDown(), this);
  }

  onResize(): void {
    const { padding } = STYLE;
    const { x, y, width, height } = vandrel.resolution.getBgRect();
    this.setContentSize(width + 2 * padding, height + 2 * padding);
    this.setAlignment(x - padding, y - padding);
  }

  createShadow(delayed?: unknown): void {
    if (this.show) return;
    this.show = true;
    // A fade-out still on its way would end with Hide and make the layer vanish again.
    this.stopAllActions();
    this.setVisible(true);
    // The background may have changed its size while the layer was hidden.
    this.onResize();
    const fade = new FadeTo(delayed ? SLOW_SECONDS : FAST_SECONDS, OPACITY);
    // A delayed shadow is complete after 0.8 + 0.4 = 1.2 seconds, any other after 0.2.
    this.runAction<Action>(delayed ? new Sequence(new DelayTime(DELAY_SECONDS), fade) : fade);
  }

  deleteShadow(slow?: unknown): void {
    if (!this.show) return;
    this.show = false;
    // Also drops a darkening that is still waiting for its delay, so a window closed early never
    // darkens the scene.
    this.stopAllActions();
    this.runAction(new Sequence(new FadeTo(slow ? SLOW_SECONDS : FAST_SECONDS, 0), new Hide()));
  }

  moveUp(): void {
    // With windows at 22 this gives 30, above them; moveDown gives 19, below them.
    this.setLocalZOrder(vandrel.WindowComponent.WINDOWS_ZORDER + 8);
  }

  moveDown(): void {
    this.setLocalZOrder(vandrel.WindowComponent.WINDOWS_ZORDER - 3);
  }
}
