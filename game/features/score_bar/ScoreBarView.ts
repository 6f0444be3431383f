/*
 * Shows a stage's points as a bar with two avatars above it: the player's rides on the end of the
 * fill, the opponent's waits at the bar's far end. Three events of the model drive it, and both
 * places are worked out afresh from the model's percentage each time. Completing a stage gives the
 * opponent's node away and opens the rays; the following stage update creates the next opponent
 * and closes them. In between there is no opponent, so code that moves it must allow for that.
 */
import { CallFunc, FadeOut, Node, type Point, RemoveSelf, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { ScaledProgressBar } from '../../hud/bars/ScaledProgressBar';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { onClick } from '../../ui/input/pointers';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { OVERLAP_PERCENT, placeRacers } from './placeRacers';
import { HAND_OVER } from './prizes';
import type { ScoreBar } from './ScoreBar';
import { ScoreBarAvatar } from './ScoreBarAvatar';

const below = (dx: number, dy: number) => ({ x: { align: 'center', dx }, y: { align: 'top', dy } }) as const;

/** Lists are by layout: upright, square, wide. */
const STYLE = defineStyles('ScoreBarView', {
  position: [below(0, -250), below(0, -300), below(0, -170)],
  bar: CENTER,
  avatars: { offset: [46, 64, 81], size: [450, 700, 700] },
});

const HIDE_SECONDS = 0.3;
const DEBUG_HOLD_MS = 1000;

/** The bar above the board, on which the player's picture rides towards the opponent's. */
export class ScoreBarView extends Node {
  static readonly OVERLAP_PERCENT = OVERLAP_PERCENT;

  readonly bar: ScaledProgressBar;
  /** Width of the fill's picture. */
  private readonly minWidth: number;
  private readonly user: ScoreBarAvatar;
  /** None between two stages. */
  private opponent?: ScoreBarAvatar;
  private rays: Spine[] = [];

  constructor(private readonly scoreBar: ScoreBar) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setCascadeOpacityEnabled(true);
    const { frames } = bundles.score_bar!;
    this.bar = new ScaledProgressBar({
      progress: frames.score_progress_png,
      background: frames.score_progress_bg_png,
      from: scoreBar.currentPoints,
      to: scoreBar.currentGoal,
    });
    // Has to be read before onResize stretches the bar, after which bar.width is the length of the
    // whole bar.
    this.minWidth = this.bar.width;
    this.user = new ScoreBarAvatar(scoreBar.user, { loading: true, line: true });
    this.opponent = new ScoreBarAvatar(scoreBar.getPlayer(), { loading: true });
    this.addChild(this.bar);
    this.addChild(this.opponent, 2);
    this.addChild(this.user, 3);
    // Comes after both avatars exist, since it places them too.
    this.onResize();
    scoreBar.on('updatePoints', () => this.updatePoints(), this);
    scoreBar.on('completeStage', () => this.completeStage(), this);
    scoreBar.on('updateStage', () => this.updateStage(), this);
    // Asked once, so switching the debug mode on later does not make an existing bar clickable.
    if (vandrel.config.debugMode) onClick(this.bar, () => this.fillStage());
  }

  onResize(): void {
    const { bar } = this;
    bar.setLength(forMode(STYLE.avatars.size));
    // The places below are reckoned from this node's own size, so it must take over the bar's new
    // size first.
    this.setContentSize(bar.width, bar.height);
    bar.setAlignment(STYLE.bar);
    this.setAlignment(forMode(STYLE.position));
    const places = this.findPlaces();
    this.user.moveAnimation(places.user, true);
    this.opponent?.moveAnimation(places.opponent, true);
  }

  hide(done: () => void): void {
    // The callback runs after the fade but before the removal, so the node still has its parent
    // then.
    this.runAction(new Sequence(new FadeOut(HIDE_SECONDS), new CallFunc(done), new RemoveSelf()));
  }

  private findPlaces(): { user: Point; opponent: Point } {
    // At 0.95 of a bar 700 wide the player stands at 665. The overlap is 91 and only 35 are left,
    // so the opponent moves 56 past the end, to 756.
    const { user, opponent } = placeRacers(this.scoreBar.calcPercent(), this.width, this.minWidth);
    const y = this.height + forMode(STYLE.avatars.offset);
    return { user: { x: user, y }, opponent: { x: opponent, y } };
  }

  private updatePoints(): void {
    const { movingNextStage, currentGoal, currentPoints } = this.scoreBar;
    // While the stage changes, the bar stays as it is; updateStage then sets goal and points
    // together.
    if (movingNextStage) return;
    this.bar.setGoal(currentGoal);
    this.bar.setPercentage(currentPoints, { animated: true });
    const { user, opponent } = this.findPlaces();
    // The flag is set while the fill is at its narrowest. With a width of 700 and a minWidth of
    // 60, a share of 0.05 would give 35, is raised to 60 and sets it.
    this.user.moveAnimation(user, user.x <= this.minWidth);
    this.opponent?.moveAnimation(opponent);
  }

  private completeStage(): void {
    const { opponent } = this;
    // Cleared before the node is given away, so a later resize or change of points no longer moves
    // it.
    this.opponent = undefined;
    if (opponent) {
      vandrel.persist.sendNode(opponent, HAND_OVER);
      opponent.removeAnimation();
    }
    const { jsons } = bundles.score_bar!;
    this.rays = [
      this.addRays(jsons.score_bg_rays_json!, '700', -1),
      this.addRays(jsons.score_front_rays_json!, 'yellow', 1),
    ];
  }

  private addRays(json: VirtualJson, skin: string, zOrder: number): Spine {
    const rays = new Spine(json);
    rays.setSkin(skin);
    this.addChild(rays, zOrder);
    rays.setAlignment(CENTER);
    if (vandrel.resolution.isVertical()) rays.setAnimationAndIdleAfter('open2', 'idle2');
    else rays.setAnimationAndIdleAfter('open', 'idle');
    return rays;
  }

  private updateStage(): void {
    const { bar, scoreBar } = this;
    const places = this.findPlaces();
    this.opponent = new ScoreBarAvatar(scoreBar.getPlayer());
    this.addChild(this.opponent, 2);
    this.opponent.showAnimation(places.opponent);
    // Emptying the list while walking it means that no rays are told to close twice.
    for (const rays of this.rays.splice(0)) {
      rays.setAnimation(0, vandrel.resolution.isVertical() ? 'close2' : 'close', false);
      rays.setCompleteListenerRemove();
    }
    this.user.moveAnimation(places.user);
    bar.setGoal(scoreBar.currentGoal);
    // The fill is first put at the full new goal and then runs to the real points: with a goal of
    // 200 and 20 points, from 200 down to 20.
    bar.setPercentage(scoreBar.currentGoal);
    bar.setPercentage(scoreBar.currentPoints, { animated: true });
  }

  /** For developers. */
  private fillStage(): void {
    const { game, currentGoal, currentPoints } = this.scoreBar;
    game.score.addPoints(currentGoal - currentPoints);
    game.counter.setTimeout(EMPTY_FUNCTION, DEBUG_HOLD_MS);
  }
}
