import { type Action, type Color, FadeOut, NineSliceSprite, Node, type Point } from '#engine';
import { bundles } from '../bundles/catalogue';
import { defineStyles } from '../ui/styles/styles';
import { vandrel } from '../vandrel';

const STYLE = defineStyles('Path', { lineWidth: 17 });
/** How far a segment reaches beyond its points, so that neighbours overlap at the joints. */
const OVERLAP = (15 / 2) * 0.9;
/** Clear room around the picture's line, without which the edges of a turned piece would be jagged. */
const MARGIN = 1;
const DEGREES = 180 / Math.PI;

/** The line from letter to letter, and on to the finger. */
export class Path extends Node {
  static MAX_SEGMENTS = 10;

  baseColor: Color;
  pathColor: Color;
  lineWidth: number;
  segments: NineSliceSprite[] = [];
  path: Point[] = [];
  drawTrailing = true;
  fadeOutAction?: Action;

  constructor(color: Color, lineWidth = STYLE.lineWidth, { segmentsAmount = Path.MAX_SEGMENTS } = {}) {
    super();
    this.setLocalZOrder(-1);
    this.cascadeOpacityEnabled = true;
    this.baseColor = color;
    this.pathColor = { ...color };
    this.lineWidth = lineWidth;
    for (let index = 0; index < segmentsAmount; index++) this.addSegment();
  }

  override onExitTransitionDidStart(): void {
    super.onExitTransitionDidStart();
    this.reset();
  }

  push(point: Point): void {
    this.stopFadeOut();
    this.path.push(point);
    this.draw();
  }

  pop(): void {
    this.path.pop();
    this.draw();
  }

  /** Does not draw. */
  setPath(points: readonly Point[]): void {
    this.path = points.slice();
  }

  reset(): void {
    this.stopFadeOut();
    this.restart();
  }

  /** Hides the line; its points stay. */
  clear(): void {
    for (const segment of this.segments) segment.setVisible(false);
  }

  draw(trailing?: Point | null): void {
    const { path, segments } = this;
    const joints = Math.max(0, path.length - 1);
    for (let index = 0; index < joints; index++) this.drawSegment(index, path[index]!, path[index + 1]!);
    let drawn = joints;
    if (path.length && trailing && this.drawTrailing) {
      this.drawSegment(drawn, path[path.length - 1]!, trailing);
      drawn++;
    }
    for (let index = drawn; index < segments.length; index++) segments[index]!.setVisible(false);
  }

  /** Stopped early, it leaves an empty path as if it had ended. */
  animateFadeOut(seconds = 0.3): void {
    this.stopFadeOut();
    this.fadeOutAction = this.runAction(
      new FadeOut(seconds).setFinalize(() => {
        this.fadeOutAction = undefined;
        this.restart();
      }),
    );
  }

  private drawSegment(index: number, from: Point, to: Point): void {
    const segment = this.segments[index];
    // More letters than any wheel has.
    if (!segment) return;
    const overlap = OVERLAP * vandrel.resolutionScale;
    const dx = to.x - from.x;
    const dy = to.y - from.y;
    const angle = Math.round(Math.atan2(dy, dx) * 100) / 100;
    segment.setColor(this.pathColor);
    segment.setContentSize(Math.hypot(dx, dy) + 2 * overlap, this.lineWidth + 2 * MARGIN);
    segment.setPosition(from.x - overlap * Math.cos(angle), from.y - overlap * Math.sin(angle));
    segment.setRotation(-angle * DEGREES);
    segment.setVisible(true);
  }

  private addSegment(): void {
    const segment = new NineSliceSprite(bundles.path?.frames.line_png);
    segment.setAnchorPoint(0, 0.5);
    segment.setVisible(false);
    this.segments.push(segment);
    this.addChild(segment);
  }

  private restart(): void {
    this.path = [];
    this.pathColor = { ...this.baseColor };
    this.setOpacity(255);
    this.draw();
  }

  private stopFadeOut(): void {
    if (this.fadeOutAction) this.stopAction(this.fadeOutAction);
  }
}
