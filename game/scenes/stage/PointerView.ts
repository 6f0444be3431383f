import { director, type Node, type Point } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { rectGetCenter } from '../../core/geometry';
import { ComponentMap } from '../../media/ComponentMap';
import { Spine } from '../../media/Spine';
import { vandrel } from '../../vandrel';
import { WindowComponent } from '../windows/WindowComponent';

const DIRECTIONS = { UP: 'up', DOWN: 'down', LEFT: 'left', RIGHT: 'right' } as const;
type Direction = (typeof DIRECTIONS)[keyof typeof DIRECTIONS];

export interface PointerOptions {
  target: Node;
  /** Between the arrow and its target, besides their sizes. */
  targetOffset?: number;
  direction?: Direction;
}

const ABOVE_WINDOWS = 10000;
/** Share of the scene, at each edge. */
const EDGE_SHARE = 0.2;

/** The arrow that points at a node from the side with most room. There is one at a time. */
export class PointerView extends Spine {
  static readonly DIRECTIONS = DIRECTIONS;
  static currentPointer?: PointerView;

  direction?: Direction;

  constructor(readonly options: PointerOptions) {
    super(bundles.finger!.jsons.arrow_json!);
    this.avoidNode = 'PointerView';
    director.getRunningScene()!.addChild(this, WindowComponent.WINDOWS_ZORDER + ABOVE_WINDOWS);
    this.onAfterResize();
    vandrel.eventBus.on('openWindow', () => this.setVisible(false), this);
    vandrel.eventBus.on('closeWindows', () => this.setVisible(true), this);
  }

  static create(options: PointerOptions): PointerView {
    if (PointerView.currentPointer) PointerView.remove(PointerView.currentPointer);
    const pointer = new PointerView(options);
    PointerView.currentPointer = pointer;
    pointer.addCleaner(() => {
      if (PointerView.currentPointer === pointer) PointerView.currentPointer = undefined;
    });
    return pointer;
  }

  static remove(pointer: PointerView): void {
    if (pointer !== PointerView.currentPointer) return;
    PointerView.currentPointer = undefined;
    pointer.removeFromParent();
  }

  onAfterResize(): void {
    const { target, targetOffset = 0 } = this.options;
    const box = target.getSceneBoundingBox();
    if (!target.running || !box) return;
    const center = rectGetCenter(box);
    const direction = this.guessDirection(center);
    if (direction !== this.direction) {
      this.direction = direction;
      this.setAnimation(0, direction, true);
    }
    const isUpright = direction === DIRECTIONS.UP || direction === DIRECTIONS.DOWN;
    const sides = isUpright ? box.height + this.height : box.width + this.width;
    const isAhead = direction === DIRECTIONS.DOWN || direction === DIRECTIONS.LEFT;
    const distance = (isAhead ? 1 : -1) * (sides / 2 + targetOffset);
    this.setPosition(center.x + (isUpright ? 0 : distance), center.y + (isUpright ? distance : 0));
  }

  /** Towards the nearest edge: the arrow stands on the other side. */
  guessDirection({ x, y }: Point): Direction {
    const { direction, target } = this.options;
    if (direction) return direction;
    if (ComponentMap.getByName(target, 'MenuBarItemController')) return DIRECTIONS.RIGHT;
    if (!target.parent) return DIRECTIONS.UP;
    const { width, height } = vandrel.resolution.getSceneSize();
    if (y > (1 - EDGE_SHARE) * height) return DIRECTIONS.UP;
    if (x < EDGE_SHARE * width) return DIRECTIONS.LEFT;
    return x > (1 - EDGE_SHARE) * width ? DIRECTIONS.RIGHT : DIRECTIONS.DOWN;
  }
}
