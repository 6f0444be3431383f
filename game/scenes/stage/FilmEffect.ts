import {
  type Action,
  color,
  DelayTime,
  DrawNode,
  easeSineInOut,
  MoveTo,
  Node,
  type Point,
  ScaleTo,
  Spawn,
} from '#engine';
import { vandrel } from '../../vandrel';

export interface FilmOptions {
  zoom?: number;
  /** How far the scene moves up, as a share of its height. */
  lift?: number;
  /** The bars have closed in. */
  onShown?: () => void;
}

const SHOW_SECONDS = 0.4;
/** Share of the screen's height. The lower bar also hides what the lift uncovers. */
const BAR_SHARE = 0.12;

/** Black bars close in from above and below, and all that lies behind them comes nearer. */
export class FilmEffect extends Node {
  static readonly ZORDER = 50;

  /** What was moved, and how it stood before. */
  private readonly moved: { node: Node; place: Point; scale: Point; action?: Action }[] = [];

  /** Once it is in the scene. */
  show({ zoom = 1, lift = 0, onShown }: FilmOptions): void {
    const scene = this.parent!;
    const { x, y, width, height } = vandrel.resolution.getBgRect();
    const behind = scene.children.filter((node) => node.getLocalZOrder() < FilmEffect.ZORDER);
    const nearer = (at: number, length: number) => length / 2 + zoom * (at - length / 2);
    for (const node of behind) {
      const place = { x: nearer(node.x, scene.width), y: nearer(node.y, scene.height) + lift * scene.height };
      this.move(node, place, zoom);
    }
    const barHeight = BAR_SHARE * height;
    for (const [from, to] of [
      [y - barHeight, y],
      [y + height, y + height - barHeight],
    ] as const) {
      const bar = new DrawNode();
      bar.drawRect({ x: 0, y: 0 }, { x: width, y: barHeight }, color(0, 0, 0));
      bar.setPosition(x, from);
      this.addChild(bar);
      this.move(bar, { x, y: to }, 1);
    }
    this.after(SHOW_SECONDS, () => onShown?.());
  }

  /** Without a duration at once. */
  hide(seconds: number, done: () => void): void {
    const end = () => {
      this.stopMoves();
      for (const { node, place, scale } of this.moved) {
        node.setPosition(place);
        node.setScale(scale.x, scale.y);
      }
      this.removeFromParent();
      done();
    };
    if (!seconds) {
      end();
      return;
    }
    this.stopMoves();
    for (const one of this.moved) one.action = glide(one.node, seconds, one.place, one.scale);
    this.after(seconds, end);
  }

  private move(node: Node, to: Point, zoom: number): void {
    const [place, scale] = [node.getPosition(), { x: node.scaleX, y: node.scaleY }];
    const action = glide(node, SHOW_SECONDS, to, { x: zoom * scale.x, y: zoom * scale.y });
    this.moved.push({ node, place, scale, action });
  }

  private stopMoves(): void {
    for (const { node, action } of this.moved) if (action) node.stopAction(action);
  }

  /** Also when a resize cuts the wait short. */
  private after(seconds: number, callback: () => void): void {
    this.runAction(new DelayTime(seconds).setFinalize(callback));
  }
}

function glide(node: Node, seconds: number, place: Point, scale: Point): Action {
  const both = new Spawn(new MoveTo(seconds, place), new ScaleTo(seconds, scale.x, scale.y));
  return node.runAction(both.easing(easeSineInOut()));
}
