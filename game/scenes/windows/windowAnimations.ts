import {
  type ActionInterval,
  easeBackIn,
  easeBackOut,
  Hide,
  MoveBy,
  type Node,
  ScaleTo,
  Sequence,
  Show,
} from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrel } from '../../vandrel';
import type { WindowNode } from '../components/WindowNode';
import { WINDOW_STYLE } from './windowStyles';

/** Moves the frame of the window that it is called on, and calls `done` at the end however that comes. */
type Movement = (this: { window: Node }, done: () => void) => void;

export interface WindowAnimation {
  open: Movement;
  close: Movement;
}

const instantly: Movement = (done) => done();

function growFrom(share: number, seconds: number): Movement {
  return function (done) {
    const { window } = this;
    const { scale } = window;
    window.setScale(share * scale);
    window.runAction(new ScaleTo(seconds, scale).easing(easeBackOut()).setFinalize(done));
  };
}

function shrinkTo(share: number, seconds: number, bend?: (action: ActionInterval) => void): Movement {
  return function (done) {
    const action = new ScaleTo(seconds, share * this.window.scale);
    bend?.(action);
    this.window.runAction(action.setFinalize(done));
  };
}

function riseFrom(share: number, seconds: number): Movement {
  return function (done) {
    const { window } = this;
    const distance = share * window.height;
    window.setVisible(false);
    window.setPosition(window.x, window.y - distance);
    const rise = new MoveBy(seconds, 0, distance).easing(easeBackOut());
    window.runAction(
      new Sequence(new Show(), rise).setFinalize(() => {
        window.setVisible(true);
        done();
      }),
    );
  };
}

/** How windows come and go, by the name that the style `windowShowUpAnimation` gives. */
export const WINDOW_ANIMATIONS: Record<string, WindowAnimation> = {
  default: { open: growFrom(0.8, 0.3), close: shrinkTo(0.8, 0.2, (action) => action.easing(easeBackIn())) },
  defaultTropic: { open: growFrom(0.9, 0.2), close: shrinkTo(0.5, 0.1) },
  slideUp: { open: riseFrom(0.05, 0.5), close: instantly },
  fromBelow: {
    open: riseFrom(1, 0.3),
    close(done) {
      const { window } = this;
      const fall = new MoveBy(0.4, 0, -window.height).easing(easeBackIn());
      window.runAction(new Sequence(fall, new Hide()).setFinalize(done));
    },
  },
  instant: { open: instantly, close: instantly },
};

/** Brings the node to where it was going. Stopped half-way, it would stay a little smaller for ever. */
export function finishMovement(node: Node): void {
  for (const action of node.listRunningActions()) node.stopAction(action, action.canFinalize());
}

/** For windows that a prefab describes: they come and go like all others, unless they name a way of their own. */
export function animateFrame(view: WindowNode, frame: Node, name = ''): void {
  const choose = () =>
    WINDOW_ANIMATIONS[name] ?? WINDOW_ANIMATIONS[WINDOW_STYLE.windowShowUpAnimation?.name ?? 'instant']!;
  view.popUpAnimation = () => {
    finishMovement(frame);
    choose().open.call({ window: frame }, EMPTY_FUNCTION);
  };
  view.closeAnimation = (done) => {
    if (vandrel.focusManager.listWindows().length > 1) done();
    else choose().close.call({ window: frame }, done);
  };
}
