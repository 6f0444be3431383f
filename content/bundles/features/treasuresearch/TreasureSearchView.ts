/*
 * Puts the whole scene together for one layout and plays what the model reports. An opened cell
 * goes to the rod and the field at once, and a caught fish flies from the field to its holder. A
 * completed stage runs in steps, `beforeChangeStage`, `receiveRewards` and `changeStage`, and each
 * calls its `done` when its animation is over. `stageField` is replaced in the last of them, so
 * code that runs later has to read it anew.
 */
import {
  BezierTo,
  easeBackIn,
  easeBackOut,
  easeIn,
  FadeTo,
  Hide,
  MoveBy,
  Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Show,
  Sprite,
} from '#engine';
import {
  EMPTY_FUNCTION,
  locateMiddle,
  type OpenedCell,
  Reward,
  Spine,
  type StageStep,
  type TreasureKey,
  TreasureSearch,
  UI,
  type VirtualJson,
  vandrel,
  wait,
} from '#game';
import { FishingRod } from './FishingRod';
import { GoalHolder } from './GoalHolder';
import { type Measures, STYLE } from './measures';
import { ProgressBlock } from './ProgressBlock';
import { after, call, createSpine, frames, isFishing, jsons, put } from './parts';
import { TreasureSearchField } from './TreasureSearchField';
import { StillTool, type Tool } from './tools';

const BIG_CHESTS = ['treasuresearch_chests'];
const BIG_CHEST_WIDTH = 330;
const SHADOW_OPACITY = 100;
const SLIDE_SECONDS = 0.35;
const HEADER_SECONDS = 2.5;
/**
 * Flying fish, lights and the big chest pass above the rod, and the shadow lies under both.
 */
const Z = { pond: -1, shadow: 1, rod: 5, flights: 6 };

/** The pond, the photographs, the chests and the rod, for one layout. */
export class TreasureSearchView extends Node {
  readonly miningTool: Node;
  private stageField: TreasureSearchField;
  private readonly holders = new Map<TreasureKey, GoalHolder>();
  private readonly progress: ProgressBlock;
  private readonly rod: Tool;
  private readonly shadow: Node;
  private readonly flights = new Node();
  /** In place of the photographs. */
  private headerAnimation?: Spine;
  /**
   * Undefined until the bundle has arrived; `createBigChest` then makes do with the small chest.
   */
  private bigChest?: VirtualJson;
  /**
   * Does nothing during a stage. `updateGoalBlock` sets it while the last fish may still be in
   * flight.
   */
  private onGoalCollected: () => void = EMPTY_FUNCTION;
  /** End of the step that it plays: called at the latest when the view goes. */
  private finishStep: () => void = EMPTY_FUNCTION;

  constructor(
    readonly treasureSearch: TreasureSearch,
    readonly style: Measures,
  ) {
    super();
    this.setContentSize(style.width, style.height);
    // Comes first: `coverPond` takes its size from this field, and `createHeader` asks it which
    // items are still to be caught.
    this.stageField = this.createField();
    this.coverPond(UI.createScale9Sprite(frames().pond!), Z.pond);
    this.createHeader();
    this.progress = put(
      this,
      new ProgressBlock(treasureSearch, style.progress),
      style.progress,
      STYLE.progress.zOrder,
    );
    this.rod = put(
      this,
      isFishing(treasureSearch) && frames().fishing_rod ? new FishingRod(style) : new StillTool(style),
      { x: 0, y: 0 },
      Z.rod,
    );
    this.miningTool = this.rod.miningTool;
    this.shadow = this.coverPond(UI.createScale9Sprite(frames().purple_bg!), Z.shadow);
    // A finished search shows the shadow from the start, without a fade.
    this.shadow.setVisible(treasureSearch.isFinished());
    this.shadow.setOpacity(treasureSearch.isFinished() ? SHADOW_OPACITY : 0);
    this.addChild(this.flights, Z.flights);
    this.updateCurrency();
    this.subscribe();
    if (vandrel.config.debugMode)
      UI.onClick(this.miningTool, () => this.openAllItems(), { interactiveScale: false });
  }

  get field(): Node {
    return this.stageField.field;
  }

  get cellViews(): Node[][] {
    return this.stageField.cells.map((row) => row.map(({ node }) => node));
  }

  private subscribe(): void {
    const { treasureSearch } = this;
    const { logic } = treasureSearch.mission;
    const updateCurrency = () => this.updateCurrency();
    // A single slot, not a list of listeners: a view that subscribes later takes it over.
    logic.onUpdateCurrency = updateCurrency;
    treasureSearch.on('open', (cell) => this.animateOpen(cell), this);
    treasureSearch.on('notEnoughCurrency', () => this.rod.refuse(), this);
    // The names are those of the model's events and of this view's methods alike, so a method
    // cannot be renamed on its own.
    for (const name of ['beforeChangeStage', 'receiveRewards', 'changeStage'] as const) {
      const play = (step: StageStep) => {
        // Kept before the animation begins, so that a view removed halfway can still end the step.
        this.finishStep = step.take();
        this[name](this.finishStep, step);
      };
      treasureSearch.on(name, play, this);
    }
    this.addCleaner(() => {
      // Clears the slot only if it still holds this view's function, since another view may have
      // taken it since.
      if (logic.onUpdateCurrency === updateCurrency) logic.onUpdateCurrency = EMPTY_FUNCTION;
      vandrel.bundleLoader.deleteBundles(BIG_CHESTS, this);
      // The actions of a removed view play no further, so the step would otherwise never end.
      this.finishStep();
    });
  }

  // Building

  private coverPond<T extends Node>(node: T, zOrder: number): T {
    node.setAnchorPoint(0.5, 0.5);
    node.setContentSize(this.stageField.borderSize);
    return put(this, node, this.style.field, zOrder);
  }

  private createField(): TreasureSearchField {
    const stageField = new TreasureSearchField(this.treasureSearch, this);
    this.addChild(stageField.fieldScroll);
    return stageField;
  }

  private createHeader(): void {
    const { header, photos, photoScale, progress } = this.style;
    put(this, new Sprite(progress.isUpright ? frames().shore_wide : frames().shore_upright), header);
    if (!STYLE.photographs && jsons().bg_animation)
      this.headerAnimation = put(this, createSpine('bg_animation', 'idle', true), header);
    for (const key of TreasureSearch.ITEM_KEYS) {
      // `GoalHolder.collect` reads the rotation and scale set below to aim the flying fish.
      const holder = put(this, new GoalHolder(key), photos[key], STYLE.goalBlock.holders[key].zOrder);
      holder.setRotation(photos[key].rotation);
      holder.setScale(photoScale);
      this.holders.set(key, holder);
    }
    this.fillGoalBlock(true);
  }

  private fillGoalBlock(isInstant: boolean): void {
    // An item still in `fieldItems` is not caught yet. After a stage change this must run once the
    // new field is in place, or it would show the state of the old one.
    for (const [key, holder] of this.holders) {
      if (this.stageField.fieldItems.has(key)) holder.showSilhouette(isInstant);
      else holder.showCaught();
    }
  }

  updateCurrency(): void {
    this.rod.setAmount(this.treasureSearch.getCurrency());
  }

  updateProgress(isInstant: boolean): void {
    this.progress.updateProgress(isInstant);
  }

  private openAllItems(): void {
    const { treasureSearch } = this;
    for (const { col, row } of Object.values(treasureSearch.goals).flat()) {
      // Asked before every cell, because opening the one before may have paused or ended the
      // search.
      if (treasureSearch.paused || !treasureSearch.running) return;
      if (!treasureSearch.canTakeCurrency()) treasureSearch.updateCurrency(1);
      treasureSearch.open(col, row);
    }
  }

  // Fishing

  private animateOpen(opened: OpenedCell): void {
    const { stageField } = this;
    const { node, key } = stageField.cells[opened.row]![opened.col]!;
    // The landing place is in the units of this view, and the float shrinks to the scale of the
    // grid. The field gets the rod's `reachSeconds`, so that the cell gives way just as the tool
    // arrives.
    this.rod.throwAt(locateMiddle(node, this), stageField.fieldNode.scaleX, key !== undefined);
    stageField.animateOpen(opened, this.rod.reachSeconds, (caught) => this.collectGoal(caught));
  }

  collectGoal(key: TreasureKey): void {
    const { fieldItems } = this.stageField;
    const fish = fieldItems.get(key)!;
    // Taken out before the flight, so the map holds only what is still in the field.
    fieldItems.delete(key);
    this.holders.get(key)!.collect(fish, this.flights, this.style.field, () => {
      this.onGoalCollected();
      vandrel.tutorial.trigger('TreasureSearchGoalCollected');
    });
  }

  // A completed stage

  private beforeChangeStage(done: () => void, { stage }: StageStep): void {
    // Starts loading now, as the chest is needed only in `receiveRewards`.
    this.loadBigChests();
    const { shadowDelay } = isFishing(this.treasureSearch) ? STYLE.fishing : STYLE.garden;
    this.rod.leave();
    this.shadow.runAction(after(shadowDelay, new Show(), new FadeTo(0.5, SHADOW_OPACITY)));
    this.updateGoalBlock(done, stage);
  }

  /** When all four are on their photographs, each sends a light to the chest of the stage. */
  updateGoalBlock(done: () => void, stage: number): void {
    const holders = [...this.holders.values()];
    // `arrive` calls `done` after one call for each holder, so every path through `sendLight` has
    // to call it once.
    const arrive = wait(holders.length, done)!;
    const celebrate = () => {
      if (this.headerAnimation) this.playHeader(this.headerAnimation, done);
      else for (const holder of holders) this.sendLight(holder, this.progress.chests[stage]!, arrive);
    };
    this.onGoalCollected = () => {
      // Called again after each landing, and goes on when the last holder has its fish.
      if (!holders.every(({ goalCollected }) => goalCollected)) return;
      // Reset first, so that the celebration starts only once.
      this.onGoalCollected = EMPTY_FUNCTION;
      this.runAction(after(1, call(celebrate)));
    };
    // The last fish may have landed before this step began, and then no further landing would
    // start the celebration.
    this.onGoalCollected();
  }

  private playHeader(header: Spine, done: () => void): void {
    // The header animation plays in place of the fish. They stay hidden until `showSilhouette`
    // takes them away for the next stage.
    for (const { item } of this.holders.values()) item?.setVisible(false);
    header.setAnimationAndIdleAfter('animation', 'idle');
    vandrel.effects.fire('feature.treasuresearch.explosion', this);
    this.runAction(after(HEADER_SECONDS, call(done)));
  }

  /** They would double the window's pictures, and have the seconds of the last catch to arrive in. */
  private loadBigChests(): void {
    // Once loaded, the chest serves the later stages too. After a failure it is still undefined,
    // so the next stage tries again.
    if (this.bigChest) return;
    const { bundleLoader, bundles } = vandrel;
    const onSuccess = () => {
      this.bigChest = bundles.treasuresearch_chests!.jsons.chest_centr;
    };
    bundleLoader.deleteBundles(BIG_CHESTS, this);
    bundleLoader.loadBundles(BIG_CHESTS, { owner: this, onSuccess, onFailure: EMPTY_FUNCTION });
  }

  /** Without a network the small one grows. */
  private createBigChest(stage: number): Spine {
    const chest = this.bigChest ? new Spine(this.bigChest) : createSpine('chest', 'idle_close');
    chest.setSkin(`chest${stage + 1}`);
    chest.setAnimation(0, 'open_chest');
    chest.setScale(0);
    // Either chest ends up 330 wide: one of 220 grows to a scale of 1.5. The width is that of the
    // content, which the scale of 0 above does not change.
    chest.runAction(new ScaleTo(0.3, BIG_CHEST_WIDTH / chest.width).easing(easeBackOut()));
    return put(this.flights, chest, this.style.field);
  }

  private sendLight(holder: GoalHolder, chest: Node, done: () => void): void {
    holder.item?.setAnimation(0, 'glow');
    if (!jsons().explosion) {
      // Without a light the glow itself sets the time; a holder without a fish reports at once.
      this.runAction(after(holder.item?.getTimeLeft() ?? 0, call(done)));
      return;
    }
    vandrel.effects.fire('feature.treasuresearch.explosion', this);
    const { offset, arcHeight } = STYLE.goalBlock.explosion;
    const [from, { x, y }] = [locateMiddle(holder, this), locateMiddle(chest, this)];
    const to = { x: x + offset.x, y: y + offset.y };
    const light = put(this.flights, createSpine('explosion', 'animation', true), from);
    // The middle point lies halfway across and `arcHeight` above the target: from x 100 to x 500
    // it is at 300.
    const path = [from, { x: (from.x + to.x) / 2, y: to.y + arcHeight }, to];
    light.setScale(0);
    const appear = after(0.5, new ScaleTo(0.3, 1).easing(easeBackOut()));
    // A light arrives after 0.5 + 0.3 + 1.4 = 2.2 seconds and reports before it is removed.
    light.runAction(
      new Sequence(appear, new BezierTo(1.4, path).easing(easeIn(2)), call(done), new RemoveSelf()),
    );
  }

  private receiveRewards(done: () => void, { stage, rewards }: StageStep): void {
    this.progress.openChest(stage);
    vandrel.effects.fire('feature.treasuresearch.reward', this);
    const chest = this.createBigChest(stage);
    const pay = () => {
      vandrel.focusManager.showControlsWhileFocused(rewards.listControls());
      const options = { flyingAnimation: Reward.JUMP_COLLECT_ANIMATION, rewardsInterval: 250, small: false };
      rewards.collectRewardsAnimation(chest, { ...options, flyingScale: 1.1, keepSource: true });
      chest.setAnimation(0, 'reward');
    };
    const leave = new ScaleTo(0.25, 0).easing(easeBackIn());
    // Read ahead, since `reward` starts only in `pay`, when the sequence has long been built.
    const rewardSeconds = chest.getAnimationDuration('reward')!;
    // The chest opens, pays and plays `reward` to its end. `done` comes before it shrinks, so the
    // next step begins while the chest is still leaving.
    chest.runAction(
      after(chest.getTimeLeft(), call(pay), after(rewardSeconds, call(done), leave, new RemoveSelf())),
    );
  }

  private changeStage(done: () => void): void {
    this.rod.comeBack();
    // Replaces `stageField` at once, before its slide has begun, so `fillGoalBlock` below sees the
    // new items. The step ends with the slide, not with the other animations started here.
    this.moveToNextField(done);
    this.updateProgress(false);
    this.fillGoalBlock(false);
  }

  moveToNextField(done: () => void): void {
    const old = this.stageField;
    this.stageField = this.createField();
    const { fieldScroll, field } = this.stageField;
    // A new action for each field, as one action cannot run on two nodes at a time.
    const slide = () => new MoveBy(SLIDE_SECONDS, { x: 0, y: -fieldScroll.height });
    const settle = () => {
      fieldScroll.setClippingEnabled(false);
      this.shadow.runAction(new Sequence(new FadeTo(0.5, 0), new Hide()));
      done();
    };
    // Both are clipped during the slide, or the fields would show outside the pond.
    for (const scroll of [old.fieldScroll, fieldScroll]) scroll.setClippingEnabled(true);
    old.field.runAction(slide().easing(easeBackIn()));
    old.fieldScroll.runAction(after(SLIDE_SECONDS, new RemoveSelf()));
    // The new field starts one height above its place and slides down by the same height, so it
    // comes to rest where the prefab put it. It waits until the old one has left, which makes 2 *
    // 0.35 = 0.7 seconds in all.
    field.y += fieldScroll.height;
    field.runAction(after(SLIDE_SECONDS, slide().easing(easeBackOut()), call(settle)));
  }
}
