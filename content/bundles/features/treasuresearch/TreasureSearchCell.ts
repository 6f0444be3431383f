/*
 * Draws one square of the field and plays its change from covered to open. A click only asks the
 * model to open the square; the animation starts when the field calls `animateOpen`, which sinks
 * the cover, then lets a float swim. An empty square grows its lily as the float leaves, while one
 * with an item shows its part of the shadow from `placeFish` until `animateFinish` swaps that for
 * a lily. `joinFish` removes the soft edge towards a neighbour that has opened too.
 */
import {
  ClippingNode,
  easeBackIn,
  easeBackOut,
  FadeOut,
  FadeTo,
  Node,
  RemoveSelf,
  RotateTo,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { type Spine, type TreasureKey, type TreasureSearch, UI, vandrel } from '#game';
import { CELL } from './measures';
import { after, call, createFish, createSpine, frames, put } from './parts';

/** Where the neighbour lies, and how the picture of the edge is turned. */
export const SIDES = {
  top: { col: 0, row: 1, turn: 0 },
  right: { col: 1, row: 0, turn: 90 },
  bottom: { col: 0, row: -1, turn: 180 },
  left: { col: -1, row: 0, turn: 270 },
  topLeft: { col: -1, row: 1, turn: 0 },
  topRight: { col: 1, row: 1, turn: 90 },
  bottomRight: { col: 1, row: -1, turn: 180 },
  bottomLeft: { col: -1, row: -1, turn: 270 },
};
type Side = keyof typeof SIDES;

const MIDDLE = { x: CELL / 2, y: CELL / 2 };
const SHADOW = { color: { r: 75, g: 80, b: 85 }, opacity: 95 };
const REVEAL_SECONDS = 0.35;
const LILY_AFTER_CATCH_SECONDS = 1.5;
/**
 * The float swims above everything, and the cover hides whatever lies beneath it.
 */
const Z = { piece: 0, lily: 1, cover: 2, float: 3 };

/** One square of water. Whatever is not on the screen is not built: a field has up to 49 of them. */
export class TreasureSearchCell extends Node {
  /** As far as the player has seen: the model is ahead by the flight of the float. */
  isRevealed: boolean;
  /**
   * Set while the square waits to be opened; `animateOpen` clears it at the start, not at the end.
   */
  private cover?: Sprite;
  private piece?: ClippingNode;
  /**
   * The soft edges by the side they lie on. They are children of `piece` and go with it.
   */
  private readonly edges = new Map<Side, Sprite>();

  /**
   * Builds one of three looks: a cover, a lily, or nothing for an open square whose item is still
   * to be caught, as `placeFish` fills that one.
   */
  constructor(
    private readonly treasureSearch: TreasureSearch,
    readonly row: number,
    readonly col: number,
    /** Of the item under it. */
    readonly key?: TreasureKey,
  ) {
    super();
    this.name = `cell_${col}_${row}`;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(CELL, CELL);
    this.isRevealed = treasureSearch.isOpened(col, row) || treasureSearch.isFinished();
    if (!this.isRevealed) this.createCover();
    else if (!key || treasureSearch.isGoalOpened(key) || treasureSearch.isFinished()) this.createLily();
  }

  private canOpen(): boolean {
    const { running, paused } = this.treasureSearch;
    return running && !paused && !this.treasureSearch.isOpened(this.col, this.row);
  }

  private createCover(): void {
    const cover = put(this, new Sprite(frames().grass), MIDDLE, Z.cover);
    this.cover = cover;
    let hover: Node | undefined;
    // `canOpen` is asked on each press and release, so a late release cannot scale up a cover that
    // is already sinking.
    const press = (scale: number) => this.canOpen() && cover.runAction(new ScaleTo(0.08, scale));
    const leave = () => hover?.removeFromParent();
    UI.onClick(this, () => this.onClick(), {
      interactiveScale: false,
      hover: true,
      onStatePressed: () => press(0.9),
      onStateReleased: () => press(1),
      onMouseOver: () => {
        // Drops the former highlight first, so that two entries in a row leave no second one
        // behind.
        leave();
        if (this.canOpen())
          hover = put(cover, new Sprite(frames().cell_hover), { x: CELL / 2, y: cover.height / 2 });
      },
      onMouseOut: leave,
    });
  }

  onClick(): void {
    if (!this.canOpen()) return;
    // Too little currency shakes the cover for 5 * 0.06 = 0.3 seconds and ends upright at 0. The
    // model is asked to open all the same.
    if (!this.treasureSearch.canTakeCurrency()) {
      this.cover?.runAction(new Sequence([-7, 6, -4, 2, 0].map((angle) => new RotateTo(0.06, angle))));
    }
    this.treasureSearch.open(this.col, this.row);
  }

  // The shadow of a fish

  /** Shows this cell's part of an item that lies in the same parent. Towards what is hidden it melts into the water. */
  placeFish(item: Spine, isJoined: (side: Side) => boolean, isInstant: boolean): void {
    const piece = put(this, new ClippingNode(), { x: 0, y: 0 }, Z.piece);
    this.piece = piece;
    piece.setContentSize(CELL, CELL);
    piece.setClippingEnabled(true);
    // The whole fish is put into the piece, shifted so that it lies exactly over `item`, and
    // clipped to this square. If the item's middle is half a cell to the right of this one, the
    // fish is centred on the right border, at x = CELL.
    const place = { x: item.x - this.x + MIDDLE.x, y: item.y - this.y + MIDDLE.y };
    const fish = put(piece, createFish(this.key!, 'still'), place);
    fish.setRotation(item.rotation);
    fish.setScale(item.scaleX);
    fish.setColor(SHADOW.color);
    fish.setOpacity(isInstant ? SHADOW.opacity : 0);
    if (!isInstant) fish.runAction(new FadeTo(REVEAL_SECONDS, SHADOW.opacity));
    for (const side of Object.keys(SIDES) as Side[]) if (!isJoined(side)) this.createEdge(piece, side);
  }

  private createEdge(piece: Node, side: Side): void {
    const { col, row, turn } = SIDES[side];
    // Diagonal sides have both a column and a row step and take the corner picture.
    const edge = new Sprite(col && row ? frames().edge_corner : frames().edge_side);
    // Brings the outer rim of the edge one unit past the border of the square, so no bright seam
    // is left. The height serves for every side because the picture is turned with it.
    const reach = (CELL - edge.height) / 2 + 1;
    edge.setRotation(turn);
    this.edges.set(side, put(piece, edge, { x: MIDDLE.x + col * reach, y: MIDDLE.y + row * reach }));
  }

  /** The neighbour shows more of the same fish. */
  joinFish(neighbour: TreasureSearchCell): void {
    // Finds the edge that faces the neighbour: from column 2, row 1 a neighbour at column 3, row 1
    // matches `right`. A square that does not touch this one changes nothing.
    for (const [side, edge] of this.edges) {
      const { col, row } = SIDES[side];
      if (this.col + col !== neighbour.col || this.row + row !== neighbour.row) continue;
      edge.runAction(new FadeOut(REVEAL_SECONDS));
    }
  }

  removePiece(): void {
    this.piece?.removeFromParent();
    this.piece = undefined;
    this.edges.clear();
  }

  // Movement

  /** The cover gives way at once, and sinks when the float lands on it. */
  animateOpen(delay: number, onLanded: () => void, done: () => void): void {
    const { cover } = this;
    this.cover = undefined;
    // Ends a press in progress and removes the highlight, which would otherwise go on changing a
    // cover that is leaving.
    cover?.stopAllActions();
    cover?.removeAllChildren();
    const sink = new Spawn(new ScaleTo(0.2, 0.3).easing(easeBackIn()), new FadeOut(0.2));
    // For a delay of 0.3 the cover shrinks for 0.15 seconds, rests for 0.15 and sinks as the float
    // lands.
    cover?.runAction(new Sequence(new ScaleTo(delay / 2, 0.84), after(delay / 2, sink), new RemoveSelf()));
    const land = () => {
      // Set before `onLanded`, so that the callback already finds this square revealed.
      this.isRevealed = true;
      onLanded();
      this.swim(done);
    };
    this.runAction(after(delay, call(land)));
  }

  private swim(done: () => void): void {
    const animation = this.key ? 'animation_high' : 'animation_low';
    const float = put(this, createSpine('cell_item', animation), MIDDLE, Z.float);
    const pullOut = () => {
      float.setAnimation(0, 'fadeout');
      // A square with an item gets its lily from `animateFinish`, once the whole fish is caught.
      if (this.key) return;
      vandrel.effects.fire('feature.treasuresearch.float', this);
      // The time left is now that of `fadeout`, so the lily starts halfway through it.
      this.growLily(float.getTimeLeft() / 2);
    };
    // Looked up in advance, because the sequence is built while the swimming animation still
    // plays.
    const fadeSeconds = float.getAnimationDuration('fadeout')!;
    float.runAction(
      after(float.getTimeLeft(), call(pullOut), after(fadeSeconds, call(done), new RemoveSelf())),
    );
  }

  /** Its fish is caught. */
  animateFinish(): void {
    vandrel.effects.fire('feature.treasuresearch.float', this);
    this.removePiece();
    const ripple = put(this, new Sprite(frames().ripple), MIDDLE, Z.lily);
    ripple.setScale(0.3);
    ripple.runAction(new Sequence(new Spawn(new ScaleTo(0.6, 1.2), new FadeOut(0.6)), new RemoveSelf()));
    this.growLily(LILY_AFTER_CATCH_SECONDS);
  }

  private growLily(delay: number): void {
    const lily = this.createLily();
    lily.setScale(0);
    const grow = new ScaleTo(0.35, 1).easing(easeBackOut());
    lily.runAction(after(delay, vandrel.effects.fireAction('feature.treasuresearch.lily'), grow));
  }

  /** No two neighbours look alike, and each looks the same in every window. */
  private createLily(): Sprite {
    const { row, col } = this;
    // A step of one row or one column changes the remainder, so two flowers never lie side by
    // side. Row 0, column 0 has a flower; row 1, column 2 gives 5 % 3 = 2, a plain lily.
    const lily = new Sprite((row + 2 * col) % 3 ? frames().lily : frames().lily_flower);
    // Seven angles from -48 to 48 in steps of 16: row 1, column 2 gives 13 % 7 = 6, so 6 * 16 - 48
    // = 48.
    lily.setRotation(((row * 3 + col * 5) % 7) * 16 - 48);
    return put(this, lily, MIDDLE, Z.lily);
  }
}
