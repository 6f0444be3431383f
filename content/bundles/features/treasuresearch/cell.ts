/*
 * Runs one square of the treasure field: hides it under a cover, passes clicks to the shared
 * `treasureSearch` and plays what follows. Whether a square is open or still holds an item is
 * asked of `treasureSearch` each time, so a square attached in mid-game draws itself correctly. A
 * click ends in `treasureSearch.open`; the cover gives way only in `animateOpen`. When fishing,
 * the float then lands, and the square is left with a fish's shadow or a lily; `animateFinish`
 * later swaps the shadow for a lily.
 */
import {
  easeBackIn,
  easeBackOut,
  FadeOut,
  FadeTo,
  type Node,
  RemoveSelf,
  RepeatForever,
  RotateTo,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import {
  ComponentMap,
  PrefabBuilder,
  ScriptComponent,
  type Spine,
  type TreasureSearch,
  UI,
  type VirtualJson,
  vandrel,
} from '#game';
import { CELL, SIDES, type Side, STYLE } from './measures';
import { after, call, createSpine, findFishJson, frames, isFishing, put } from './parts';

const MIDDLE = { x: CELL / 2, y: CELL / 2 };
/** In which the shadow of a caught fish gives way to the fish itself. */
export const SURFACE_SECONDS = 0.3;
const LILY_AFTER_CATCH_SECONDS = 1.5;
/**
 * The float lies above the cover, so it stays in sight while the cover sinks beneath it.
 */
const Z = { lily: 1, cover: 2, float: 3 };

const findInPiece = (cell: Node, name: string) => cell.getChildByName('piece')?.getChildByName(name);

export class TreasureSearchCellBehavior extends ScriptComponent<{ reveal: { duration: number } }> {
  revealFish(): void {
    // `animateOpen` leads here for empty squares too, where no fish is found and nothing happens.
    const fish = findInPiece(this.node, 'fish');
    fish?.parent?.setVisible(true);
    fish?.runAction(new FadeTo(this.options.reveal.duration, STYLE.fishShadow.opacity));
  }

  /** The neighbour on that side shows more of the same fish. */
  joinFish(side: Side): void {
    findInPiece(this.node, `edge_${side}`)?.runAction(new FadeOut(this.options.reveal.duration));
  }
}

/** One square of water. Its float and its lily are built when they are needed: a field has up to 49 squares. */
export class TreasureSearchCellController extends ScriptComponent<
  Record<'treasureSearch' | 'row' | 'col', unknown>
> {
  static readonly SIDES = SIDES;

  /**
   * `key` is computed from these fields while the object is built, so all three must stay declared
   * before it.
   */
  private readonly treasureSearch = PrefabBuilder.resolveProperty<TreasureSearch>(
    this.options.treasureSearch,
    this.context,
  );
  readonly row = PrefabBuilder.resolveProperty<number>(this.options.row, this.context);
  readonly col = PrefabBuilder.resolveProperty<number>(this.options.col, this.context);
  /** Key of the item under it. */
  readonly key = this.treasureSearch.getGoalType(this.col, this.row);
  private cover?: Sprite;

  get behavior(): TreasureSearchCellBehavior {
    return ComponentMap.get(this.node, TreasureSearchCellBehavior)!;
  }

  override onAttach(): void {
    const { node, row, col } = this;
    node.name = `cell_${col}_${row}`;
    // Sets the middle of the square: column 2, row 1 gives (450, 270). Rows count upwards, so the
    // negative z-order draws a lower row over the one above it.
    node.setPosition((col + 0.5) * CELL, (row + 0.5) * CELL);
    node.setLocalZOrder(-row);
    if (!this.isOpened()) this.createCover();
    else if (isFishing(this.treasureSearch) && !this.hasFishPiece()) this.createLily();
  }

  /** After the last stage nothing is left to cover. */
  private isOpened(): boolean {
    return this.treasureSearch.isOpened(this.col, this.row) || this.treasureSearch.isFinished();
  }

  private canOpen(): boolean {
    const { running, paused } = this.treasureSearch;
    return running && !paused && !this.isOpened();
  }

  private createCover(): void {
    const cover = put(this.node, new Sprite(frames().grass), MIDDLE, Z.cover);
    this.cover = cover;
    let hover: Node | undefined;
    // The check keeps a late release from scaling a cover whose square already counts as opened.
    const press = (scale: number) => this.canOpen() && cover.runAction(new ScaleTo(0.08, scale));
    const leave = () => hover?.removeFromParent();
    const enter = () => {
      leave();
      if (!this.canOpen()) return;
      hover = put(cover, new Sprite(frames().cell_hover), { x: CELL / 2, y: cover.height / 2 });
      hover.runAction(new RepeatForever(new Sequence(new FadeTo(0.5, 130), new FadeTo(0.5, 255))));
    };
    UI.onClick(this.node, () => this.onClick(), {
      interactiveScale: false,
      hover: true,
      onStatePressed: () => press(0.9),
      onStateReleased: () => press(1),
      onMouseOver: enter,
      onMouseOut: leave,
    });
  }

  /**
   * The listener stays on the node after the cover has gone, so `canOpen` has to turn away later
   * clicks.
   */
  onClick(): void {
    if (!this.canOpen()) return;
    if (!this.treasureSearch.canTakeCurrency()) {
      vandrel.effects.fire('ui.button.haptic', this.node);
      this.cover?.runAction(new Sequence([-7, 6, -4, 2, 0].map((angle) => new RotateTo(0.06, angle))));
    }
    this.treasureSearch.open(this.col, this.row);
  }

  // The shadow of a fish

  /** In the garden the item itself can be seen where the grass is cut. */
  hasFishPiece(): boolean {
    return isFishing(this.treasureSearch) && this.hasItem();
  }

  /** Still to be caught. */
  hasItem(): boolean {
    const { key, treasureSearch } = this;
    return key !== undefined && !treasureSearch.isGoalOpened(key) && !treasureSearch.isFinished();
  }

  /**
   * Call it only when `hasFishPiece` holds, which rules out an undefined key.
   */
  getFishJson(): VirtualJson {
    return findFishJson(this.key!);
  }

  /**
   * A closed square starts at 0, so that `revealFish` can fade the shadow in to the opacity an
   * open one has from the start.
   */
  getFishOpacity(): number {
    return this.isOpened() ? STYLE.fishShadow.opacity : 0;
  }

  readonly hasFishEdgeLeft = () => this.hasFishEdge('left');
  readonly hasFishEdgeRight = () => this.hasFishEdge('right');
  readonly hasFishEdgeTop = () => this.hasFishEdge('top');
  readonly hasFishEdgeBottom = () => this.hasFishEdge('bottom');
  readonly hasFishEdgeTopLeft = () => this.hasFishEdge('topLeft');
  readonly hasFishEdgeTopRight = () => this.hasFishEdge('topRight');
  readonly hasFishEdgeBottomLeft = () => this.hasFishEdge('bottomLeft');
  readonly hasFishEdgeBottomRight = () => this.hasFishEdge('bottomRight');

  /**
   * An edge is needed unless the neighbour has the same key and is open. For column 2, row 1,
   * `topLeft` asks about column 1, row 2.
   */
  private hasFishEdge(side: Side): boolean {
    const { treasureSearch } = this;
    const [col, row] = [this.col + SIDES[side].col, this.row + SIDES[side].row];
    return treasureSearch.getGoalType(col, row) !== this.key || !treasureSearch.isOpened(col, row);
  }

  /** Lays the shadow where the item lies, which has the same parent as the cell. */
  placeFish(item: Spine): void {
    const { node } = this;
    const fish = findInPiece(node, 'fish');
    if (!fish) return;
    // The node's position is its middle, but its children are measured from its corner, hence the
    // added half cell. For the cell at (90, 90), an item at (180, 90) lands at (180, 90), on the
    // right border.
    fish.setPosition(item.x - node.x + MIDDLE.x, item.y - node.y + MIDDLE.y);
    fish.setRotation(item.rotation);
    fish.setScale(item.scaleX);
    fish.setColor(STYLE.fishShadow.color);
  }

  removePiece(): void {
    this.node.getChildByName('piece')?.removeFromParent();
  }

  // Movement

  /** The cover gives way at once, and sinks when the float lands on it. */
  animateOpen(delay: number, done: () => void): void {
    const { cover } = this;
    // From here `onClick` has no cover to shake. Stopping its actions keeps a running press or
    // shake from working against the scaling below, and the hover glow goes with the children.
    this.cover = undefined;
    cover?.stopAllActions();
    cover?.removeAllChildren();
    if (!isFishing(this.treasureSearch)) {
      this.cut(cover, delay, done);
      return;
    }
    const sink = new Spawn(new ScaleTo(0.2, 0.3).easing(easeBackIn()), new FadeOut(0.2));
    // With a delay of 1 the cover shrinks to 0.84 by 0.5 seconds, waits, and sinks from 1 to 1.2,
    // starting as `land` runs.
    cover?.runAction(new Sequence(new ScaleTo(delay / 2, 0.84), after(delay / 2, sink), new RemoveSelf()));
    const land = () => {
      this.behavior.revealFish();
      this.swim(done);
    };
    this.node.runAction(after(delay, call(land)));
  }

  private cut(grass: Node | undefined, delay: number, done: () => void): void {
    const fly = new Spawn(new ScaleTo(0.25, 1.2), new FadeOut(0.25));
    grass?.runAction(new Sequence(after(delay, fly), new RemoveSelf()));
    // Runs on the node, so `done` is reached at the end of the flight even when there is no grass.
    this.node.runAction(after(delay + 0.25, call(done)));
  }

  private swim(done: () => void): void {
    const animation = this.key ? 'animation_high' : 'animation_low';
    const float = put(this.node, createSpine('cell_item', animation), MIDDLE, Z.float);
    float.name = 'item';
    const pullOut = () => {
      float.setAnimation(0, 'fadeout');
      // Over a fish the shadow must stay in sight, so no lily grows until `animateFinish`.
      if (this.key) return;
      vandrel.effects.fire('feature.treasuresearch.float', this.node);
      // Waits on the node because the float removes itself when its fade ends. The time left is
      // read after `setAnimation`, so it is that of the fade.
      this.node.runAction(
        after(
          float.getTimeLeft(),
          call(() => this.growLily()),
        ),
      );
    };
    const fadeSeconds = float.getAnimationDuration('fadeout')!;
    // The time left here is that of the swim: 1.4 seconds with an item below, 0.7 without. The
    // fade adds 0.3 before `done`.
    float.runAction(
      after(float.getTimeLeft(), call(pullOut), after(fadeSeconds, call(done), new RemoveSelf())),
    );
  }

  /** Its fish is caught. */
  animateFinish(done: () => void): void {
    const { node } = this;
    vandrel.effects.fire('feature.treasuresearch.float', node);
    const ripple = put(node, new Sprite(frames().ripple), MIDDLE, Z.lily);
    ripple.setScale(0.3);
    ripple.runAction(new Sequence(new Spawn(new ScaleTo(0.6, 1.2), new FadeOut(0.6)), new RemoveSelf()));
    const [drop, grow] = [call(() => this.removePiece()), call(() => this.growLily())];
    // The shadow goes at 0.3 seconds and the lily starts at 1.8; `done` is called then, without
    // waiting for the 0.35 seconds of growth.
    node.runAction(after(SURFACE_SECONDS, drop, after(LILY_AFTER_CATCH_SECONDS, grow, call(done))));
  }

  private growLily(): void {
    vandrel.effects.fire('feature.treasuresearch.lily', this.node);
    const lily = this.createLily();
    lily.setScale(0);
    lily.runAction(new ScaleTo(0.35, 1).easing(easeBackOut()));
  }

  /** No two neighbours look alike, and each looks the same in every window. */
  private createLily(): Sprite {
    const { row, col } = this;
    const lily = new Sprite((row + 2 * col) % 3 ? frames().lily : frames().lily_flower);
    // Angles run from -48 to 48 in steps of 16: row 1, column 1 gives 8 % 7 = 1, so -32. One row
    // or column further adds 3 or 5 modulo 7, never 0, so adjoining squares always differ.
    lily.setRotation(((row * 3 + col * 5) % 7) * 16 - 48);
    return put(this.node, lily, MIDDLE, Z.lily);
  }
}
