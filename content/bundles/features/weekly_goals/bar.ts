/*
 * Shows the week's points on a bar with a checkpoint for each threshold but the last, which is the
 * final prize at the bar's end. The property source turns points and thresholds into fill and
 * positions, and the controller applies them again when the week reports a change. Checkpoints and
 * fill both divide the bar into equal parts, so a change of one spacing must be made in the other.
 * The final prize is claimed by a click, after which the week is told to give it.
 */
import { CallFunc, FadeIn, FadeOut, type Node, type Point, Sequence, type Size } from '#engine';
import {
  ComponentMap,
  PrefabBuilder,
  type RewardsListComponent,
  type ScaledProgressBar,
  TooltipComponent,
  UI,
  vandrel,
} from '#game';
import { BAR } from './measures';
import { getWidth, Part, week } from './parts';

const PRIZE_SECONDS = 0.2;

export class WeeklyGoalsBarPropertySource extends Part<{ pointsGoals: unknown }> {
  readonly pointsGoals = PrefabBuilder.resolveProperty<number[]>(this.options.pointsGoals, this.context);
  readonly lastIndex = this.pointsGoals.length - 1;

  getSize(): Size {
    return { width: getWidth(), height: BAR.height };
  }

  /**
   * Between the zero point and the final prize, without the ends that getDrawnLength() adds.
   */
  getLength(): number {
    return getWidth() - BAR.x - BAR.prizeRoom;
  }

  getDrawnLength(): number {
    return this.getLength() + 2 * BAR.end;
  }

  getPoints(): string {
    return String(week().points);
  }

  /** In percent. The thresholds are evenly spaced, whatever their values. */
  calcFill(): number {
    // With thresholds 10, 30 and 60 and 20 points, `next` is 1 and `from` is 10, which gives 100 *
    // (1 + 10 / 20) / 3 = 50. The thresholds must ascend. The return for a reached last threshold
    // ensures that findIndex() finds one, and `|| 1` avoids 0 / 0 when the first threshold is 0.
    const { pointsGoals } = this;
    const { points } = week();
    if (points >= pointsGoals[this.lastIndex]!) return 100;
    const next = pointsGoals.findIndex((threshold) => threshold >= points);
    const from = pointsGoals[next - 1] ?? 0;
    return (100 * (next + (points - from) / (pointsGoals[next]! - from || 1))) / pointsGoals.length;
  }

  /** The same, of the bar as it is drawn. */
  calcDrawnFill(): number {
    // A partial fill has to cross the extra 40 at the start first. With a length of 478, 25
    // percent becomes (4000 + 25 * 478) / 558, about 28.6. Exactly 0 and 100 stay, so that an
    // empty bar shows nothing and a full one has no gap.
    const fill = this.calcFill();
    const isPartial = fill > 0 && fill < 100;
    return isPartial ? (100 * BAR.end + fill * this.getLength()) / this.getDrawnLength() : fill;
  }

  /**
   * The last threshold is left out, as the final prize stands for it. With three thresholds and a
   * length of 478 the first checkpoint is at 50 + 478 / 3, about 209, where calcFill() gives a
   * third.
   */
  getCheckpoints() {
    return this.pointsGoals.slice(0, -1).map((threshold, index) => ({
      position: { x: BAR.x + (this.getLength() * (index + 1)) / this.pointsGoals.length, y: BAR.y },
      text: String(threshold),
      reward: week().pointsRewards[index],
      isCollected: week().isCollected(index),
      isOpen: !week().isCollected(index),
    }));
  }

  getPrizePosition(): Point {
    return { x: BAR.x + this.getLength(), y: BAR.y + 40 };
  }

  getFinalText(): string {
    return String(this.pointsGoals[this.lastIndex]);
  }

  getTooltip(): UI.TooltipOptions {
    return { rewards: week().pointsRewards[this.lastIndex], location: UI.Tooltip.LOCATION_BELOW };
  }
}

export class WeeklyGoalsBarController extends Part {
  private get source(): WeeklyGoalsBarPropertySource {
    return this.sibling(WeeklyGoalsBarPropertySource);
  }

  override onReady(): void {
    const { node } = this;
    vandrel.aims.registerTarget('weekly_goals_points', this.find('pointsIcon')!);
    this.setUpFinalPrize();
    week().on('updatePoints', () => this.showPoints(), node);
    week().on('goalCompleted', (index) => this.showReached(index), node);
    week().on('givePrize', (index) => this.showPrize(index), node);
  }

  private showPoints(): void {
    const { source } = this;
    this.find<ScaledProgressBar>('bar')!.setPercentage(source.calcDrawnFill(), { animated: true });
    this.find<UI.LabelTTF>('pointsText')!.setString(source.getPoints());
  }

  /**
   * Relies on the children of `checkpoints` having the order of getCheckpoints().
   */
  private findInCheckpoint(index: number, name: string): Node {
    return this.find('checkpoints')!.children[index]!.getChildByName(name)!;
  }

  private showReached(index: number): void {
    if (index < this.source.lastIndex) {
      this.findInCheckpoint(index, 'checkmark').setVisible(true);
      return;
    }
    // setUpFinalPrize() must follow renew(), because it looks the nodes up and sets their state
    // and click handler.
    this.renew('finalPrize');
    this.setUpFinalPrize();
  }

  /**
   * Meant for the checkpoints: the final prize has no entry among them.
   */
  private showPrize(index: number): void {
    const reward = this.findInCheckpoint(index, 'reward') as RewardsListComponent;
    reward.setVisible(true);
    reward.receiveRewardsAnimation();
  }

  /**
   * Knows three states. A claimed prize shows the open chest, a waiting one can be clicked, and
   * before that the tooltip is enabled. The open chest is hidden by opacity rather than
   * visibility, so that FadeIn can bring it up.
   */
  private setUpFinalPrize(): void {
    const [chest, closed, open] = [this.find('finalPrize')!, this.find('prize')!, this.find('prizeOpen')!];
    const isClaimed = week().isCollected(this.source.lastIndex);
    const isWaiting = week().isFinalPrizeWaiting();
    closed.setVisible(!isClaimed);
    open.setOpacity(isClaimed ? 255 : 0);
    ComponentMap.get(chest, TooltipComponent)!.setEnabled(!isClaimed && !isWaiting);
    if (!isWaiting) return;
    const hover = UI.applyHover(chest);
    const click = UI.onClick(chest, () => {
      // Both handlers go before the animation starts, so a second click during the fade cannot
      // give the prize twice.
      click.remove();
      hover.remove();
      closed.runAction(new FadeOut(PRIZE_SECONDS));
      open.runAction(new Sequence(new FadeIn(PRIZE_SECONDS), new CallFunc(() => week().giveFinalPrize())));
    });
  }
}
