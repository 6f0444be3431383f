import {
  CallFunc,
  DelayTime,
  easeBackIn,
  easeBackOut,
  easeOut,
  MoveTo,
  type Node,
  type Point,
  RemoveSelf,
  RotateBy,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { MoveInArc } from '../../media/actions/paths';
import { ReplaceParent } from '../../media/actions/ReplaceParent';
import { disappear, showUp } from '../../media/animations/appearing';
import { getMovingNode } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { getEnlargement } from '../../scenes/windows/enlargement';
import type { PointerHandler } from '../../ui/input/PointerHandler';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { ShadowLayer } from '../../ui/widgets/ShadowLayer';
import { vandrel } from '../../vandrel';
import type { BoardView } from '../board/BoardView';
import type { KeypadView } from '../wheel/KeypadView';
import { BaseButtonBooster } from './BaseButtonBooster';
import type { OpenLetterBooster } from './OpenLetterBooster';

/** The views around the button that take part in the choice of a letter. */
export interface ChoiceViews {
  keypadView: KeypadView;
  boardView: BoardView;
  /** Wraps the hint's button. */
  hintButton?: Node;
}

const right = { x: { align: 'right', dx: -10 }, y: { align: 'bottom', dy: 465 } } as const;
/** Where both buttons may be enlarged. */
const higher = { ...right, y: { align: 'bottom', dy: 530 } } as const;
const beside = { x: { align: 'center', dx: 400 }, y: { align: 'center' } } as const;
const above = { x: { align: 'center', dx: 400 }, y: { align: 'center', dy: 200 } } as const;

const STYLE = defineStyles('OpenLetterButtonBooster', {
  width: 150,
  height: 120,
  position: [{ x: { align: 'left', dx: 15 }, y: { align: 'bottom', dy: 350 } } as const, right, higher],
  scale: [0.9, 1, 1],
  content: {
    margin: 2,
    layout: { x: { align: 'center' }, y: { align: 'center', dy: 15 } } as const,
    freeBlock: { textWidth: 120 },
  },
  button: {
    width: 250,
    height: 80,
    fromEdge: 20,
    position: [{ x: { align: 'center', dx: -295 }, y: { align: 'top', dy: 15 } } as const, beside, beside],
  },
  magnifier: {
    start: { x: { align: 'left', dx: -100 }, y: { align: 'center' } } as const,
    finish: { x: { align: 'right', dx: 100 }, y: { align: 'center' } } as const,
    idlePosition: [
      { x: { align: 'center', dx: 200 }, y: { align: 'center', dy: 310 } } as const,
      above,
      above,
    ],
  },
});

const SHADOW_Z = 11;
const MAGNIFIER_Z = 20;

/** Opens all cells of a letter that the player chooses on the wheel, while the rest of the screen is dark. */
export class OpenLetterButtonBooster extends BaseButtonBooster {
  private readonly shadow = new ShadowLayer();
  magnifier?: Spine;
  closeButton?: Button;
  /** The magnifier rests beside the wheel. */
  private idleState = false;
  private outerTouches?: PointerHandler;
  /** The nodes that stand above the shadow, and where they stood before. */
  private lifted: [node: Node, zOrder: number][] = [];

  constructor(
    booster: OpenLetterBooster,
    private readonly views: ChoiceViews,
  ) {
    super(booster, STYLE, () => new Sprite(bundles.buttons?.frames.open_letter_png));
    this.shadow.setLocalZOrder(SHADOW_Z);
    booster.on('afterExecute', (isCancelled: boolean) => this.afterExecute(isCancelled), this);
  }

  /** A turn of the device ends the magnifier's flight where it would have led before. */
  onAfterResize(): void {
    if (this.idleState) this.placeBesideWheel();
  }

  private placeBesideWheel(): void {
    this.magnifier?.setAlignment(STYLE.magnifier.idlePosition);
    this.placeCloseButton();
  }

  /** The board stays dark in its lesson, but the speech box tells of it. */
  override getForceImportantNodes(): Node[] {
    const { boardView, keypadView } = this.views;
    return [...super.getForceImportantNodes(), boardView.grid, keypadView];
  }

  // The choice begins

  override onExecute(): void {
    super.onExecute();
    // A forced step darkens the screen itself, and can't be left.
    if (!vandrel.forces.isRunningForce()) {
      this.shadow.createShadow();
      this.liftViews();
    }
    this.runMagnifierKeypadAnimation();
    const cancel = () => {
      if (!vandrel.forces.isRunningForce()) (this.booster as OpenLetterBooster).cancel();
    };
    // While a letter is chosen the wheel alone takes input, so whatever passes it is a touch beside the letters.
    this.outerTouches = vandrel.pointerManager.create(this.shadow, { onOuterTouch: cancel });
  }

  private liftViews(): void {
    const { boardView, hintButton, keypadView } = this.views;
    const nodes = [boardView, hintButton, this.parent, keypadView];
    this.lifted = nodes.flatMap((node, index) => {
      if (!node) return [];
      const before = node.getLocalZOrder();
      node.setLocalZOrder(SHADOW_Z + 1 + index);
      return [[node, before] as [Node, number]];
    });
  }

  private runMagnifierKeypadAnimation(): void {
    const { keypadView } = this.views;
    const layer = getMovingNode(keypadView)!;
    const toLayer = (point: Point) => layer.convertToNodeSpace(keypadView.convertToWorldSpace(point));

    const magnifier = new Spine(bundles.game!.jsons.open_letter_magnifer_json!);
    this.magnifier = magnifier;
    magnifier.avoidNode = 'MagnifierAnimation';
    magnifier.setAnimation(0, 'keypad', true);
    magnifier.setAnchorPoint(0.25, 0.75);
    const [first, second] = keypadView.letters;
    magnifier.setPosition(first!.getPosition());
    keypadView.addChild(magnifier, MAGNIFIER_Z);
    const idle = toLayer(magnifier.positionFromAlignment(STYLE.magnifier.idlePosition) as Point);
    magnifier.replaceParentSamePlace(layer, { keepScale: true });
    const centre = toLayer({ x: keypadView.width / 2, y: keypadView.height / 2 });
    const { x, y } = toLayer(second!.getPosition());
    const angle = 2 * Math.PI - Math.atan2(y - centre.y, x - centre.x);
    magnifier.runAction(
      new Sequence(
        new Spawn(new MoveInArc(1, centre, angle).easing(easeOut(1.1)), new RotateBy(1, -60)),
        new Spawn(new MoveTo(0.75, idle).easing(easeBackOut()), new RotateBy(0.75, 60).easing(easeBackIn())),
        new ReplaceParent(keypadView),
        new CallFunc(() => magnifier.setAnimation(0, 'idle', true)),
      ),
    );
    this.addCloseButton();
  }

  /** Has no action of its own: a touch on it is one beside the letters. */
  private addCloseButton(): void {
    const { width, height } = STYLE.button;
    const button = new Button({
      type: BUTTON_STYLE.Images.button_green,
      text: Messages.get('Cancel'),
      width,
      height,
    });
    this.closeButton = button;
    button.setVisible(false);
    this.views.keypadView.addChild(button, MAGNIFIER_Z);
    this.placeCloseButton();
    const rest = () => {
      this.idleState = true;
      this.placeBesideWheel();
      vandrel.scenes.onAvoidNodeVisibilityChanged();
    };
    // A forced choice can't be left, and a button that does nothing would say that it can.
    const appearing = vandrel.forces.isRunningForce() ? [] : [showUp(button)];
    button.runAction(new Sequence(new DelayTime(1.5), ...appearing, new CallFunc(rest)));
  }

  /** Enlarged, it grows away from the wheel. */
  private placeCloseButton(): void {
    const { closeButton } = this;
    if (!closeButton) return;
    const scale = getEnlargement();
    const { x, y } = forMode(STYLE.button.position);
    closeButton.baseScale = scale;
    closeButton.setScale(scale);
    closeButton.setAlignment({ x: { ...x, dx: x.dx + ((scale - 1) * STYLE.button.width) / 2 }, y });
    // On a narrow phone the wheel reaches almost to the edge.
    const { keypadView } = this.views;
    const left = closeButton.getGlobalBoundingBox().x;
    if (left < STYLE.button.fromEdge) closeButton.x += (STYLE.button.fromEdge - left) / keypadView.scaleX;
  }

  // The choice ends

  private afterExecute(isCancelled: boolean): void {
    this.shadow.deleteShadow();
    for (const [node, zOrder] of this.lifted) node.setLocalZOrder(zOrder);
    this.lifted = [];
    this.outerTouches?.remove();
    this.outerTouches = undefined;
    this.idleState = false;
    const { magnifier, closeButton } = this;
    this.magnifier = undefined;
    this.closeButton = undefined;
    magnifier?.stopAllActions();
    if (magnifier && isCancelled) vanish(magnifier);
    else if (magnifier) this.sweepBoard(magnifier);
    if (closeButton) vanish(closeButton);
    for (const letter of this.views.keypadView.letters) letter.enable();
    this.views.keypadView.shuffleButton.show();
  }

  /** Passes over the columns as they open. */
  private sweepBoard(magnifier: Spine): void {
    const { grid } = this.views.boardView;
    const layer = getMovingNode(grid)!;
    magnifier.replaceParentSamePlace(grid, { keepScale: true });
    const [start, finish] = [STYLE.magnifier.start, STYLE.magnifier.finish].map((place) =>
      layer.convertToNodeSpace(grid.convertToWorldSpace(magnifier.positionFromAlignment(place) as Point)),
    );
    magnifier.replaceParentSamePlace(layer, { keepScale: true });
    magnifier.runAction(new Sequence(new MoveTo(0.5, start), new MoveTo(0.8, finish), new RemoveSelf()));
  }
}

function vanish(node: Node): void {
  node.stopAllActions();
  node.runAction(new Sequence(disappear(node), new RemoveSelf()));
}
