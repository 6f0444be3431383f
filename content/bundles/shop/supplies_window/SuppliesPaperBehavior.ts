/*
 * Swaps the paper's title and rewards list for those of another day, and starts the collecting
 * effect on the list. The fresh nodes are rebuilt from the property source, so the new day must be
 * set there before the swap begins.
 */
import {
  CallFunc,
  DelayTime,
  easeIn,
  easeOut,
  FadeIn,
  FadeOut,
  MoveBy,
  type Node,
  RemoveSelf,
  Sequence,
  Spawn,
} from '#engine';
import {
  ComponentMap,
  Rebuildable,
  type RewardsList,
  type RewardsListComponent,
  ScriptComponent,
  showCollecting,
} from '#game';

const SECONDS = 0.2;

/** The sheet that tells what the selected day brings. */
export class SuppliesPaperBehavior extends ScriptComponent {
  changeDay(done?: () => void): void {
    const distance = this.node.width;
    const [oldTitle, title] = this.renew('paperTitle');
    oldTitle.runAction(new Sequence(new FadeOut(SECONDS), new RemoveSelf()));
    title.runAction(new Sequence(new DelayTime(SECONDS), new FadeIn(SECONDS)));

    const [oldList, list] = this.renew('rewardsScroll');
    const leave = new Spawn(new FadeOut(SECONDS), new MoveBy(SECONDS, -distance, 0).easing(easeIn(2)));
    oldList.runAction(new Sequence(leave, new RemoveSelf()));
    // Starts one paper width to the right, so the move by -distance ends at its own place.
    list.setPosition(list.x + distance, list.y);
    const come = new Spawn(new FadeIn(SECONDS), new MoveBy(SECONDS, -distance, 0).easing(easeOut(2)));
    // Sets off at 0.15, just before the old list is gone at 0.2, and calls done at 0.35.
    list.runAction(new Sequence(new DelayTime(0.15), come, new CallFunc(() => done?.())));
  }

  private renew(name: string): [old: Node, fresh: Node] {
    const old = this.node.getChildByName(name)!;
    // Without its name the fading node is no longer found by later lookups.
    old.name = '';
    old.stopAllActions();
    const fresh = ComponentMap.get(this.node, Rebuildable)!.rebuildChild(name)!;
    for (const node of [old, fresh]) node.setCascadeOpacityEnabledRecursively();
    fresh.setOpacity(0);
    return [old, fresh];
  }

  receiveRewards(rewards: RewardsList): void {
    showCollecting(this.node.getChildByName('rewardsScroll') as RewardsListComponent, rewards);
  }
}
