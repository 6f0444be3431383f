/*
 * Runs a single goal row: clicks, hover, claiming and movement. The controller asks the property
 * source on the same node whether the goal can be claimed, and leaves the motion to the behavior,
 * which looks up the row's parts by name. A claim takes a detour through the goal: the click calls
 * givePrize, and the goal's event of that name starts the animation. The window calls showUp,
 * openLock and moveTo from outside.
 */
import {
  type Action,
  CallFunc,
  type Color,
  DelayTime,
  easeBackOut,
  FadeIn,
  MoveTo,
  type Point,
  RepeatForever,
  RotateTo,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
  TintTo,
} from '#engine';
import { Rebuildable, type RewardsListComponent, type Spine, UI, vandrel } from '#game';
import { after, openLock, Part } from './parts';
import { WeeklyGoalRowPropertySource } from './WeeklyGoalRowPropertySource';

const HOVER_SCALE = 1.12;

/** How a row moves. */
export class WeeklyGoalRowBehavior extends Part<{ disabledColor: Color; reorderOffset: number }> {
  /** Where it stands, or is going to. */
  place!: Point;
  /**
   * Kept so that a new move can stop just this action and leave others on the node running, such
   * as the one from showUp.
   */
  private move?: Action;

  /**
   * The row is hidden, transparent and shrunk at once, so it does not flash at full size during
   * the delay. Opacity has to cascade, or the children would not fade in with the row.
   */
  showUp(delaySeconds: number): void {
    const { node } = this;
    node.setCascadeOpacityEnabledRecursively();
    node.setVisible(false);
    node.setOpacity(0);
    node.setScale(0.8);
    node.runAction(after(delaySeconds, new Show(), new Spawn(new ScaleTo(0.17, 1), new FadeIn(0.17))));
  }

  /**
   * Clears the old loop and straightens the icon first, so a repeated call neither stacks loops
   * nor leaves the icon tilted. One round takes 1.7 seconds: 0.5 of turning, then a pause of 1.2.
   */
  jiggle(isOn: boolean): void {
    const icon = this.find('icon')!;
    icon.stopAllActions();
    icon.setRotation(0);
    if (!isOn) return;
    const turns = [
      new RotateTo(0.08, -10),
      new RotateTo(0.16, 10),
      new RotateTo(0.14, -6),
      new RotateTo(0.12, 0),
    ];
    icon.runAction(new RepeatForever(new Sequence([...turns, new DelayTime(1.2)])));
  }

  /**
   * The earlier scaling is stopped first, so that a pointer passing quickly in and out does not
   * leave two actions pulling at the same scale.
   */
  hover(isOver: boolean): void {
    const rewards = this.find('rewards');
    rewards?.stopAllActions();
    rewards?.runAction(isOver ? new ScaleTo(0.15, HOVER_SCALE) : new ScaleTo(0.2, 1));
  }

  /**
   * Rows that are built closed or collected get the colour at once. After a claim the tint waits a
   * second and then takes half a second. The three names must exist in the prefab.
   */
  dim(isSlowly = false): void {
    const { disabledColor } = this.options;
    for (const name of ['leftBg', 'rightBg', 'icon']) {
      const part = this.find(name)!;
      if (isSlowly)
        part.runAction(after(1, new TintTo(0.5, disabledColor.r, disabledColor.g, disabledColor.b)));
      else part.setColor(disabledColor);
    }
  }

  showClaimed(): void {
    const rewards = this.find<RewardsListComponent>('rewards');
    rewards?.receiveRewardsAnimation({ noFlyTypes: ['stickers', 'stickers2'] });
    this.find('pluses')?.removeFromParent();
    // The goal is already claimed here, so building the block anew evaluates its conditions
    // against the new state.
    this.renew('goalBlock');
    const checkmark = this.renew('checkmark')!;
    // The new checkmark would be visible straight away, so it is hidden until its half second of
    // delay is over.
    checkmark.setVisible(false);
    checkmark.setScale(0.7);
    checkmark.runAction(after(0.5, new Show(), new ScaleTo(0.4, 1).easing(easeBackOut())));
    this.dim(true);
  }

  openLock(delaySeconds: number): void {
    const source = this.sibling(WeeklyGoalRowPropertySource);
    // The flag is up just while the lock is being built, so that the source can tell this moment
    // from an ordinary build. It has to be lowered right after.
    source.isOpeningLock = true;
    const lock = this.renew<Spine>('lock')!;
    source.isOpeningLock = false;
    const sound = new CallFunc(() => vandrel.effects.fire('weekly_goals.unlock.line', this.node));
    // The sound comes half a second into the opening. The lock runs this action itself and is
    // removed when the animation completes at 0.8 seconds, so the sound has to fall before that.
    lock.runAction(after(delaySeconds, new CallFunc(() => openLock(lock)), new DelayTime(0.5), sound));

    // The rewards wait until the lock has faded, then fly from the middle of their box to their
    // own places. Each place is read before the item is moved, or it would be lost.
    for (const item of this.find<RewardsListComponent>('rewards')?.getTargets() ?? []) {
      const [place, box] = [item.getPosition(), item.parent!];
      item.setVisible(false);
      item.setScale(0.6);
      item.setPosition(box.width / 2, box.height / 2);
      item.runAction(
        after(delaySeconds + 0.8, new Show(), new Spawn(new MoveTo(0.3, place), new ScaleTo(0.3, 1))),
      );
    }
    const pluses = this.find('pluses');
    pluses?.setOpacity(0);
    pluses?.setScale(0.6);
    pluses?.runAction(after(delaySeconds + 1, new Spawn(new FadeIn(0.3), new ScaleTo(0.3, 1))));
  }

  /** The claimed row sinks behind those that rise. A move that is under way gives up its aim for this one. */
  moveTo(place: Point, delaySeconds: number, isClaimed: boolean): void {
    const { node, options } = this;
    // The row overshoots its place and comes back. With an offset of 14 and a place at y 100, a
    // claimed row goes to 86 and then 100, a rising one to 114 and then 100.
    const beyond = { x: place.x, y: place.y + (isClaimed ? -1 : 1) * options.reorderOffset };
    // Travel and swell both last 0.45 seconds, 0.315 + 0.135 and 0.27 + 0.18, so they end
    // together.
    const travel = new Sequence(new MoveTo(0.315, beyond), new MoveTo(0.135, place));
    const swell = new Sequence(
      new ScaleTo(0.27, isClaimed ? 0.9 : 1.07).easing(easeBackOut()),
      new ScaleTo(0.18, 1),
    );
    const sound = new CallFunc(() => vandrel.effects.fire('weekly_goals.move.bottom', node));
    // Set before the delay begins, so that a reorder in the meantime already reckons with the new
    // place.
    this.place = place;
    node.setLocalZOrder(isClaimed ? 0 : 1);
    if (this.move) node.stopAction(this.move);
    this.move = node.runAction(after(delaySeconds, sound, new Spawn(travel, swell)));
  }
}

export class WeeklyGoalRowController extends Part {
  get source(): WeeklyGoalRowPropertySource {
    return this.sibling(WeeklyGoalRowPropertySource);
  }

  get behavior(): WeeklyGoalRowBehavior {
    return this.sibling(WeeklyGoalRowBehavior);
  }

  override onAttach(): void {
    const { node, source } = this;
    const { goal } = source;
    const finish = () => {
      goal.complete();
      this.sibling(Rebuildable).rebuild();
    };
    // Whether a claim is possible is asked at the moment of the click, not when the row is
    // attached. In debug mode a double click completes the goal and rebuilds the row.
    UI.onClick(node, () => source.canClaim() && goal.givePrize(), {
      interactiveScale: false,
      onDoubleClick: vandrel.config.debugMode ? finish : undefined,
    });
    UI.applyHover(node, {
      interactiveScale: false,
      filter: () => source.canClaim(),
      onMouseOver: () => this.behavior.hover(true),
      onMouseOut: () => this.behavior.hover(false),
    });
    goal.on('givePrize', () => this.showClaimed(), node);
  }

  override onReady(): void {
    const { source, behavior } = this;
    // Keeps a place that is already set, since the node may be on its way there and its present
    // position would be wrong.
    behavior.place ??= this.node.getPosition();
    behavior.jiggle(source.canClaim());
    if (source.disabled || source.goal.collected) behavior.dim();
    const magnifier = this.find('magnifier');
    if (magnifier) UI.onClick(magnifier, () => source.goal.showHint());
  }

  private showClaimed(): void {
    this.behavior.jiggle(false);
    this.behavior.showClaimed();
  }
}
