/*
 * Draws the row of stage chests along a bar and keeps both in step with the model. The constructor
 * places a chest for each stage, with a tick under a passed one and a name and reward tooltip
 * under the others. Later `openChest` turns one chest from the second look into the first, and
 * `updateProgress` moves the bar, the dividers and the marker of the current stage. All places go
 * through `along`, which hides whether the bar lies or stands.
 */
import {
  easeBackOut,
  easeInOut,
  FadeOut,
  type FrameHandle,
  MoveTo,
  Node,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Sprite,
} from '#engine';
import { Messages, ScaledProgressBar, type Spine, TreasureSearch, UI, vandrel } from '#game';
import type { Measures } from './measures';
import { after, createSpine, fonts, frames, isFishing, middleOf, put } from './parts';

const LENGTH = 800;
const CHEST_STEP = 178;
/**
 * With five stages the last chest stands at 4 * 178 + 40 = 752 of the 800.
 */
const LAST_CHEST = { scale: 1.2, offset: 40 };
const MOVE_SECONDS = 0.5;

/** The five chests on a bar. Its position is the start of the bar. */
export class ProgressBlock extends Node {
  readonly chests: Spine[] = [];
  private readonly labels: Node[] = [];
  private readonly dividers: Sprite[] = [];
  private readonly bar: ScaledProgressBar;
  /**
   * Stays undefined where the bundle has no such frame; the marker is then left out everywhere.
   */
  private readonly currentStageBg = frames().current_stage_bg && new Sprite(frames().current_stage_bg);

  constructor(
    private readonly treasureSearch: TreasureSearch,
    private readonly style: Measures['progress'],
  ) {
    super();
    const stages = TreasureSearch.FIELD_SIZE_BY_STAGES.length;
    if (this.currentStageBg) this.addChild(this.currentStageBg);
    const { bg_treasure_search: background, bar_treasure_search: progress } = frames();
    // While fishing the scale counts half steps, 9 for five stages, so that the bar can stop
    // between two chests. Otherwise it counts whole steps, 4 for five stages.
    this.bar = put(
      this,
      new ScaledProgressBar({
        background,
        progress,
        to: isFishing(treasureSearch) ? 2 * stages - 1 : stages - 1,
      }),
      this.along(LENGTH / 2),
    );
    this.bar.setLength(LENGTH * style.scale);
    // A quarter turn against the clock makes the bar fill upwards, the way `along` counts.
    if (style.isUpright) this.bar.setRotation(-90);
    for (let stage = 0; stage < stages; stage++) {
      const isLast = stage === stages - 1;
      const chest = this.createChest(
        stage,
        this.along(stage * CHEST_STEP + (isLast ? LAST_CHEST.offset : 0)),
      );
      // Has to come before the label, whose distance from the chest depends on this scale.
      chest.setScale((style.isUpright ? 1 : 0.92) * (isLast ? LAST_CHEST.scale : 1));
      if (treasureSearch.isStagePassed(stage)) this.putLabel(chest, frames().stage_passed);
      else this.describe(chest, stage);
      // Dividers exist for an upright fishing bar, one after each stage but the last. None is
      // skipped in between, so the index of a divider is also its stage, which `updateProgress`
      // relies on.
      if (isLast || !style.isUpright || !isFishing(treasureSearch)) continue;
      this.dividers.push(
        put(this, new Sprite(frames().notch_pg_brown), this.along((stage + 0.5) * CHEST_STEP)),
      );
    }
    // Needs the chests, since the marker is put on one of them.
    this.updateProgress(true);
  }

  /**
   * Distances are given before scaling: 178 at a scale of 0.5 is 89 along x, or along y when
   * upright.
   */
  private along(distance: number): Point {
    const { scale, isUpright } = this.style;
    return isUpright ? { x: 0, y: distance * scale } : { x: distance * scale, y: 0 };
  }

  private createChest(stage: number, place: Point): Spine {
    const chest = createSpine('chest', this.treasureSearch.isStagePassed(stage) ? 'idle_open' : 'idle_close');
    chest.name = `chest${stage + 1}`;
    chest.setSkin(chest.name);
    this.chests.push(put(this, chest, place, 1));
    return chest;
  }

  /**
   * A larger chest pushes its label further down: at a scale of 1.2 it lies 58 * 1.2 = 69.6 below.
   */
  private putLabel(chest: Spine, frame?: FrameHandle): Sprite {
    return put(this, new Sprite(frame), { x: chest.x, y: chest.y - 58 * chest.scaleY }, 2);
  }

  private describe(chest: Spine, stage: number): void {
    const label = this.putLabel(chest, frames().bg_text);
    const text = Messages.get(`TreasureSearch.stage${stage + 1}`);
    put(label, UI.generateOnlyText(text, fonts().TREASURE_STAGE_TEXT!), middleOf(label));
    // Lets the text inside fade together with the label in `openChest`.
    label.setCascadeOpacityEnabledRecursively();
    this.labels[stage] = label;
    chest.addCleaner(() => vandrel.tooltipManager.hide(chest));
    vandrel.tooltipManager.create(chest, {
      text: Messages.get('Rewards.list'),
      rewards: this.treasureSearch.getStageReward(stage),
      location: UI.Tooltip.LOCATION_BELOW,
      size: UI.Tooltip.SIZE.medium,
    });
  }

  openChest(stage: number): void {
    const chest = this.chests[stage]!;
    vandrel.tooltipManager.remove(chest);
    // A chest that was passed from the start has no label here, hence the optional call.
    this.labels[stage]?.runAction(new Sequence(new FadeOut(0.2), new RemoveSelf()));
    const tick = this.putLabel(chest, frames().stage_passed);
    tick.setScale(0);
    tick.runAction(after(0.8, new ScaleTo(0.3, 1).easing(easeBackOut())));
    chest.setAnimation(0, 'open');
    vandrel.effects.fire('feature.treasuresearch.lock.open', this);
  }

  /** In the lagoon the bar stops halfway between the last open chest and the next, in the garden at the next. */
  updateProgress(isInstant: boolean): void {
    const { treasureSearch, currentStageBg } = this;
    const stage = treasureSearch.getStage();
    // Stage 0 gives 0, stage 1 gives 1 and stage 2 gives 3. Of 9 half steps on a length of 800, 3
    // is about 267, which is 1.5 chest steps of 178.
    const value = isFishing(treasureSearch) ? Math.max(2 * stage - 1, 0) : stage;
    this.bar.setPercentage(value, { animated: !isInstant, time: MOVE_SECONDS, easing: easeInOut(2) });
    for (const [stage, notch] of this.dividers.entries()) {
      if (treasureSearch.isStagePassed(stage)) notch.setSpriteFrame(frames().notch_pg_green!);
    }
    // Without the marker the progress effect is not fired either.
    if (!currentStageBg) return;
    const place = this.chests[treasureSearch.getStage()]!.getPosition();
    if (isInstant) currentStageBg.setPosition(place);
    else {
      currentStageBg.runAction(new MoveTo(MOVE_SECONDS, place).easing(easeInOut(2)));
      vandrel.effects.fire('feature.treasuresearch.progress', this);
    }
  }
}
