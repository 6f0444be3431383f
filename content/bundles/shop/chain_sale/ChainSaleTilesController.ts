/*
 * Keeps the current lots of the chain on show and moves them up when one is taken. On changeStage
 * the first tile plays its leaving, the others take their new slots, a new tile comes into the
 * last slot if the chain still fills it, and then the new first tile is opened for taps. Until
 * that is done, the window's property source is told that rewards are being received. The steps
 * are timed by separate delays that start together, so their lengths have to be changed together.
 */
import {
  CallFunc,
  DelayTime,
  easeBackIn,
  easeBackOut,
  easeIn,
  easeOut,
  FadeIn,
  FadeOut,
  Hide,
  MoveBy,
  MoveTo,
  type Node,
  type Point,
  ScaleTo,
  Sequence,
  Show,
  type Size,
  Spawn,
} from '#engine';
import {
  announceTree,
  type ChainSaleLogic,
  ComponentMap,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  vandrel,
  wait,
} from '#game';
import { ChainSaleLotController } from './lot';
import { SLOTS } from './measures';
import type { ChainSaleWindowPropertySource } from './window';

/**
 * Leaves time for the taken lot's rewards: playLeaving spends 1.435 seconds on its pulses and its
 * pause before that tile goes too.
 */
const MOVE_DELAY_SECONDS = 1.44;
const MOVE_SECONDS = 0.2;
/**
 * The last lot stays in place for this long before onAllSold is called.
 */
const CLOSE_DELAY_SECONDS = 1.5;

/** The next lots, in a row or a column, and their way when the first is taken. */
export class ChainSaleTilesController extends ScriptComponent<{
  view: unknown;
  logic: unknown;
  /** A column, and not a row. */
  vertical: unknown;
  /** Of one lot. */
  tileSize: Size;
  margin: number;
}> {
  private readonly logic = PrefabBuilder.resolveProperty<ChainSaleLogic>(this.options.logic, this.context);
  private readonly view = PrefabBuilder.resolveProperty<Node>(this.options.view, this.context);
  private readonly source = this.context.propertySources!
    .ChainSaleWindowPropertySource as ChainSaleWindowPropertySource;
  private readonly vertical = PrefabBuilder.resolveProperty<boolean>(this.options.vertical, this.context);
  /** In the order of their slots. */
  tiles: Node[] = [];
  /**
   * Set as soon as the last lot is taken, before onAllSold, which comes after the delay.
   */
  isSoldOut = false;
  onAllSold?: () => void;
  onHandedOver?: () => void;

  override onAttach(): void {
    const { tileSize, margin } = this.options;
    // Each slot counts with a whole margin, so half a margin is left at both ends.
    if (this.vertical) this.node.setContentSize(tileSize.width, SLOTS * (tileSize.height + margin));
    else this.node.setContentSize(SLOTS * (tileSize.width + margin), tileSize.height);
    this.logic.on('changeStage', () => this.onChangeStage(), this.node);
    const lots = this.listLots();
    this.tiles = lots.map((lot, index) => this.addTile(lot, this.findSlot(index, lots.length)));
    this.updateArrows();
  }

  listLots(): number[] {
    return this.logic.currentLots();
  }

  private addTile(stage: number, place: Point): Node {
    const tile = Prefab.instantiate(vandrel.bundles.chain_sale!.jsons.chainsalelot_prefab_json!, {
      stage,
      logic: this.logic,
    });
    tile.setPosition(place);
    // Earlier lots lie above later ones, so a lot's arrow, which stands in the gap after it, is
    // not covered by its neighbour.
    this.node.addChild(tile, this.logic.reward.length - stage);
    return tile;
  }

  /** Fewer than three stand in the middle. */
  private findSlot(index: number, count: number): Point {
    const step = this.getStep();
    // Counted from the middle: three lots get -1, 0 and 1, two get -0.5 and 0.5.
    const offset = index - (count - 1) / 2;
    return { x: this.node.width / 2 + offset * step.x, y: this.node.height / 2 + offset * step.y };
  }

  private getStep(): Point {
    const { tileSize, margin } = this.options;
    // In a column the step is negative, as y grows upwards and the first lot stands at the top.
    return this.vertical ? { x: 0, y: -tileSize.height - margin } : { x: tileSize.width + margin, y: 0 };
  }

  /** A lot that leaves goes so far, and a new one comes as far. */
  private getWay(): Point {
    const { tileSize } = this.options;
    return this.vertical ? { x: 0, y: tileSize.height } : { x: -tileSize.width, y: 0 };
  }

  /** The last one's would point into the frame. */
  private updateArrows(): void {
    for (const [index, tile] of this.tiles.entries())
      tile.getChildByName('arrow')?.setVisible(index < SLOTS - 1);
  }

  private onChangeStage(): void {
    const lots = this.listLots();
    if (!this.view.visible) this.source.setShowSilent();
    // The stage can change while the window is hidden.
    if (!lots.length) {
      // Nothing moves up here: the last tile keeps its place and stays in the list, so playClosing
      // still has it to play with.
      this.isSoldOut = true;
      this.after(CLOSE_DELAY_SECONDS, () => this.onAllSold?.());
      return;
    }
    this.source.setReceivingRewards(true);
    // Taken out of the list at once, so that the indices below are already those of the new slots.
    this.playLeaving(this.tiles.shift()!);
    for (const [index, tile] of this.tiles.entries()) {
      // Placed by the new count: when three become two, the middle lot moves from 0 to -0.5 and
      // the last from 1 to 0.5.
      const move = new MoveTo(MOVE_SECONDS, this.findSlot(index, lots.length));
      tile.runAction(new Sequence(new DelayTime(MOVE_DELAY_SECONDS), move));
    }
    // There is one only while the lots fill all slots; near the end of the chain the rest just
    // close up.
    const incoming = lots[SLOTS - 1];
    if (incoming !== undefined) this.bringIn(incoming);
    // Waits until the tiles have moved up. Only then is the first one in its slot, and the arrow
    // of the one that left the last slot may show.
    this.after(MOVE_DELAY_SECONDS + MOVE_SECONDS, () => {
      this.updateArrows();
      ComponentMap.get(this.tiles[0]!, ChainSaleLotController)!.open(() => {
        this.source.setReceivingRewards(false);
        this.onHandedOver?.();
      });
    });
  }

  private after(seconds: number, call: () => void): void {
    // Runs on this node and not on a tile, so stopping a tile's actions does not stop it.
    this.node.runAction(new Sequence(new DelayTime(seconds), new CallFunc(call)));
  }

  private playLeaving(tile: Node): void {
    const way = this.getWay();
    // The pulses and the pause make 1.435 seconds; then the tile shrinks and goes one length to
    // the left, or up in a column.
    tile.runAction(
      new Sequence(
        new ScaleTo(0.1, 0.95).easing(easeOut(1.5)),
        new ScaleTo(0.2, 1.03),
        new ScaleTo(0.125, 0.99).easing(easeOut(1.5)),
        new ScaleTo(0.1, 1.01).easing(easeIn(1.5)),
        new ScaleTo(0.2, 1).easing(easeOut(1.5)),
        new DelayTime(0.71),
        new Spawn(new ScaleTo(MOVE_SECONDS, 0.2).easing(easeIn(2)), new MoveBy(MOVE_SECONDS, way)),
        new Hide(),
      ),
    );
  }

  private bringIn(lot: number): void {
    const slot = this.findSlot(SLOTS - 1, SLOTS);
    const way = this.getWay();
    // Starts one way short of its slot, so it comes in along the line on which the first one
    // leaves: from the right, or from below.
    const tile = this.addTile(lot, { x: slot.x - way.x, y: slot.y - way.y });
    announceTree(tile);
    this.tiles.push(tile);
    // Hidden until its turn, as the tile already stands beside the slots, outside the row.
    tile.setVisible(false);
    tile.setScale(0.45);
    const come = new Spawn(new ScaleTo(MOVE_SECONDS, 1), new MoveTo(MOVE_SECONDS, slot));
    tile.runAction(new Sequence(new DelayTime(1.45), new Show(), come));
  }

  playAppearing(): void {
    for (const [index, tile] of this.tiles.entries()) {
      tile.setCascadeOpacityEnabledRecursively();
      tile.setVisible(false);
      tile.setScale(0.4);
      tile.setOpacity(0);
      const come = new Spawn(new ScaleTo(0.4, 1).easing(easeBackOut()), new FadeIn(0.15));
      // One after another: the first starts at 0.65 seconds, the third at 0.85.
      tile.runAction(new Sequence(new DelayTime(0.65 + 0.1 * index), new Show(), come));
    }
  }

  playClosing(done: () => void): void {
    // Calls done once all tiles have finished, since they start at different times.
    const oneDone = wait(this.tiles.length, done);
    for (const [index, tile] of this.tiles.entries()) {
      // Fades in the last third of the shrinking, which takes 0.3 seconds.
      const fade = new Sequence(new DelayTime(0.2), new FadeOut(0.1));
      const go = new Spawn(new ScaleTo(0.3, 0).easing(easeBackIn()), fade);
      // A move or an entrance still under way would pull against the closing.
      tile.stopAllActions();
      tile.runAction(new Sequence(new DelayTime(0.0375 * index), go).setFinalize(oneDone!));
    }
  }
}
