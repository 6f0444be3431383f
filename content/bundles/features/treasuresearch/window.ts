/*
 * Runs the treasure search window from opening to closing. The window controller creates the game
 * state and puts it on the view, where the currency hint reads it, while the content controller
 * receives it through its options. The content controller builds the visible view and its timer
 * for the current layout mode. When a stage is completed, one listener keeps the rewards for the
 * counters and another plays the steps that end in the next field.
 */
import type { FrameHandle, Node } from '#engine';
import {
  animateFrame,
  ComponentUtils,
  type FocusStep,
  forMode,
  GuideWindow,
  Messages,
  Mission,
  PrefabBuilder,
  type RewardsList,
  ScriptComponent,
  Timer,
  TreasureSearch,
  type TreasureSearchMission,
  type TreasureSearchWindowNode,
  vandrel,
  WindowComponent,
  type WindowNode,
  waiter,
} from '#game';
import { STYLE } from './measures';
import { fonts, frames, put } from './parts';
import { TreasureSearchView } from './TreasureSearchView';

/** What the components of the window all need. */
class Part extends ScriptComponent<{ view: unknown; args: unknown }> {
  readonly view = PrefabBuilder.resolveProperty<WindowNode & TreasureSearchWindowNode>(
    this.options.view,
    this.context,
  );
  /**
   * `args` is a list with the mission as its first entry.
   */
  readonly mission = PrefabBuilder.resolveProperty<[TreasureSearchMission]>(
    this.options.args,
    this.context,
  )[0];
}

export class TreasureSearchWindowPropertySource extends Part {
  showHelp(): void {
    GuideWindow.createMissionRulesWindow(this.mission);
  }
}

export class TreasureSearchWindowController extends Part {
  /**
   * Fields of the base class are set before those of a subclass, so `mission` is already resolved
   * here.
   */
  private readonly treasureSearch = new TreasureSearch(this.mission);
  /** Rewards of the latest chest. The counters hold them back until they have landed. */
  private rewards?: RewardsList;

  getTreasureSearch(): TreasureSearch {
    return this.treasureSearch;
  }

  /**
   * `treasureSearch` has to be on the view before the currency hint controller becomes ready,
   * since that one subscribes to it from there.
   */
  override onReady(): void {
    const { view, mission, treasureSearch, node } = this;
    view.name = 'treasuresearchwindow';
    view.treasureSearch = treasureSearch;
    animateFrame(view, ComponentUtils.findChildByName(node, 'background')!);
    treasureSearch.on('completeStage', (_, rewards) => this.keep(rewards), node);
    // The server's copy has taken its place.
    vandrel.missionManager.on('remove', (removed) => removed === mission && this.close(), node);
    vandrel.effects.fire('ui.window.open', node);
    mission.logEvent(Mission.EVENTS.MISSION_WINDOW);
    mission.logEvent(Mission.EVENTS.MISSION_WINDOW_DAU, { once: true });
    mission.skipStartWindow();
  }

  /**
   * Lets the counters show the previous chest's rewards before the reference is replaced,
   * otherwise nothing would release them later. For the first chest there is nothing to release,
   * and the last one is left to onClose().
   */
  private keep(rewards: RewardsList): void {
    this.rewards?.updateViewAmount();
    this.rewards = rewards;
  }

  private close(): void {
    WindowComponent.closeIfOpen(this.view);
  }

  override onClose(): void {
    this.mission.logic.onGameWindowClosed();
    vandrel.effects.fire('ui.window.close', this.view);
    this.rewards?.updateViewAmount();
  }
}

export class TreasureSearchCurrencyHintController extends Part {
  /**
   * Kept as one object, so that onClose() can recognise this hint again.
   */
  private readonly hint = { message: Messages.get(TreasureSearch.CURRENCY_HINT) };

  override onReady(): void {
    const { treasureSearch } = this.view;
    treasureSearch.on('notEnoughCurrency', () => vandrel.centerHint.create(this.hint), this.node);
  }

  /**
   * Hides the hint only if it is still this one. A hint with other content stays.
   */
  override onClose(): void {
    const { centerHint } = vandrel;
    if (centerHint.content?.hasSameContent(this.hint)) centerHint.hideHint();
  }
}

/** Builds the view for the layout, and leads it through a completed stage. */
export class TreasureSearchContentController extends ScriptComponent<{
  view: unknown;
  treasureSearch: unknown;
}> {
  private readonly window = PrefabBuilder.resolveProperty<TreasureSearchWindowNode>(
    this.options.view,
    this.context,
  );
  private readonly treasureSearch = PrefabBuilder.resolveProperty<TreasureSearch>(
    this.options.treasureSearch,
    this.context,
  );
  private builtMode?: number;
  private view?: TreasureSearchView;
  private timer?: Node;

  /**
   * The closing onResize() does the first build: `builtMode` is still undefined then, so its early
   * return does not apply.
   */
  override onReady(): void {
    const { treasureSearch, node } = this;
    treasureSearch.on('completeStage', (stage, rewards) => this.completeStage(stage, rewards), node);
    treasureSearch.on('finish', () => this.createTimer(), node);
    this.onResize();
  }

  /**
   * A resize within the same layout mode keeps the view. On a change of mode `this.view` is
   * replaced before the old view is removed, and completeStage() relies on that comparison to
   * notice that its view is outdated.
   */
  override onResize(): void {
    const { mode } = vandrel.resolution;
    if (mode === this.builtMode) return;
    this.builtMode = mode;
    const old = this.view;
    const style = forMode(STYLE.view);
    // Before the old one goes, which lets its sequence go on.
    this.view = put(this.node, new TreasureSearchView(this.treasureSearch, style), { x: 0, y: 0 });
    this.window.treasureSearchView = this.view;
    this.node.setContentSize(style.width, style.height);
    this.createTimer();
    old?.removeFromParent();
  }

  /**
   * Runs for each new layout and again on `finish`, and replaces the timer that is there. A
   * mission that is not running gets -1 instead of the time left. `builtMode` must be set already,
   * because it picks the timer's place.
   */
  private createTimer(): void {
    const { treasureSearch } = this;
    const { mission } = treasureSearch;
    const onFinish = () => {
      if (mission.isMinigameReadyToFinish()) treasureSearch.finish();
    };
    const timer = new Timer(mission.isRunning() ? mission.getTimeLeft() : -1, onFinish, {
      font: fonts().TREASURE_SEARCH_TIMER_TEXT,
      timerBg: frames().timer_bg,
      showHours: false,
      width: 250,
      timerEndText: Messages.get('Missions.windowFinished'),
    });
    this.timer?.removeFromParent();
    this.timer = put(this.node, timer, STYLE.view[this.builtMode!]!.timer, 1);
  }

  /**
   * Plays the steps on the view that was there when the stage ended. If the layout changes during
   * `receiveRewards`, for example, `changeStage` goes straight on to `next`, since the new view
   * needs no transition.
   */
  private completeStage(stage: number, rewards: RewardsList): void {
    const { treasureSearch, view } = this;
    const show =
      (name: 'beforeChangeStage' | 'receiveRewards' | 'changeStage'): FocusStep =>
      (next) => {
        // A new view shows the next field already.
        if (view !== this.view || !view?.running) next();
        else if (name === 'changeStage' && treasureSearch.isFinished()) next();
        else treasureSearch.trigger(name, { stage, rewards, take: waiter(next) });
      };
    // Has no condition, unlike the other steps, so the pause below is undone even when the view
    // has been replaced. It comes before `changeStage`.
    const resume: FocusStep = (next) => {
      treasureSearch.resume();
      next();
    };
    treasureSearch.pause();
    vandrel.focusManager.display({
      focus: 'tSearchCompleteStage',
      stack: true,
      actions: [show('beforeChangeStage'), show('receiveRewards'), resume, show('changeStage')],
    });
  }
}

export class TreasureSearchLastChanceWindowPropertySource extends Part {
  /**
   * Removes exclamation marks and spaces around the mission's name, because it is put into a
   * longer sentence: "¡Tesoro!" becomes "Tesoro".
   */
  getTitle(): string {
    const missionName = Messages.get('Missions.tsearch.Title').replace(/^[¡\s]+|[!！\s]+$/g, '');
    return Messages.get('TreasureSearchLastChanceWindow.title', { missionName });
  }

  getAmount(): string {
    return String(this.mission.logic.getCollectAmount());
  }

  getIcon(): FrameHandle {
    return PrefabBuilder.resolveSrc('#theme.currencyIcon', this.context);
  }
}
