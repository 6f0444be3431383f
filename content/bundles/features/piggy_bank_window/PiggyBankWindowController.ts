/*
 * Runs the bank window: counts up the amount gathered since it was last shown, then keeps the
 * button in step with what can be done. Values are read from the logic and the property source,
 * and the animations are left to the behavior. The count is one sequence on the window's node,
 * made of a step up to each goal passed and a last step up to the present amount. After each step
 * the shown amount is stored, so a count cut short by closing resumes from the last finished step.
 */
import { type Action, CallFunc, DelayTime, Sequence } from '#engine';
import {
  animateFrame,
  ComponentMap,
  GuideWindow,
  Level,
  type Mission,
  type PiggyBankMissionLogic,
  PrefabBuilder,
  PrefabWindowController,
  type UI,
  vandrel,
} from '#game';
import { PiggyBankWindowBehavior } from './PiggyBankWindowBehavior';
import { PiggyBankWindowPropertySource } from './PiggyBankWindowPropertySource';

export class PiggyBankWindowController extends PrefabWindowController<{ args: unknown }> {
  /** In seconds. */
  static readonly PROGRESS_DURATION = 0.8;
  /**
   * The rest after a step that ends on a goal, which gives its light time to play.
   */
  static readonly GOAL_DELAY = 1;
  /** Texts of the balance in one step. */
  static readonly BALANCE_STEPS = 10;

  private readonly mission = PrefabBuilder.resolveProperty<[Mission<PiggyBankMissionLogic>]>(
    this.options.args,
    this.context,
  )[0];
  /**
   * Must stay below mission, as fields are initialised in order.
   */
  private readonly logic = this.mission.logic;

  private get source(): PiggyBankWindowPropertySource {
    return ComponentMap.get(this.node, PiggyBankWindowPropertySource)!;
  }

  private get behavior(): PiggyBankWindowBehavior {
    return ComponentMap.get(this.node, PiggyBankWindowBehavior)!;
  }

  override onAttach(): void {
    const { node, logic, mission } = this;
    // A payment status can change while the window is open, so the button is brought up to date
    // each time.
    vandrel.paymentsLogic.onChangeStatus(() => this.updateButton(), node);
    // The server's copy has replaced it.
    vandrel.missionManager.on('remove', (removed) => removed === mission && this.closeWindow(), node);
    vandrel.focusManager.showControlsWhileFocused(logic.getControls());
    logic.resetNewState();
  }

  override onReady(): void {
    animateFrame(this.view, this.find('background')!);
    this.showProgress();
  }

  override onClose(): void {
    // Nothing may be counted into a bank that was just bought out.
    this.node.stopAllActions();
    super.onClose();
  }

  /** Counts up what has come in since the last look, with a rest at each goal. */
  showProgress(): void {
    const { logic } = this;
    const { amount } = logic;
    const shown = logic.getLastShowAmountProgress();
    // Nothing new has come in. Storing the amount also brings the shown value down if the bank now
    // holds less.
    if (shown >= amount) {
      logic.setLastShowAmountProgress(amount);
      return;
    }
    // With 30 shown, goals at 100 and 200 and an amount of 250, the stops are 100, 200 and 250. A
    // goal equal to the amount is left out here, since the amount itself is added and would
    // otherwise appear twice.
    const stops = [...logic.getProgressGoals().filter((goal) => shown < goal && goal < amount), amount];
    // A step starts where the one before it stopped; the first starts from the shown amount.
    const steps = stops.flatMap((stop, index) => this.createStep(stops[index - 1] ?? shown, stop));
    this.node.runAction(new Sequence([vandrel.effects.fireAction('piggybank.window.progress'), ...steps]));
  }

  /**
   * Returns the actions of one step: start the animations, wait for them, settle the result, and
   * rest if a goal was reached.
   */
  private createStep(from: number, to: number): Action[] {
    const { PROGRESS_DURATION, GOAL_DELAY, BALANCE_STEPS } = PiggyBankWindowController;
    const { logic } = this;
    // From 100 to 200 these are the texts for 110, 120 and so on to 200. The starting amount is
    // skipped because it is already on display.
    const texts = Array.from({ length: BALANCE_STEPS }, (_, index) =>
      logic.getGoal(Math.round(from + ((to - from) * (index + 1)) / BALANCE_STEPS)),
    );
    return [
      new CallFunc(() => this.behavior.showProgress(to, texts, PROGRESS_DURATION)),
      new DelayTime(PROGRESS_DURATION),
      new CallFunc(() => this.finishStep(to, logic.getStage(from))),
      new DelayTime(logic.getProgressGoals().includes(to) ? GOAL_DELAY : 0),
    ];
  }

  private finishStep(amount: number, oldStage: number): void {
    const { logic, behavior, source } = this;
    // Read before the shown amount is stored, so that the unlocking plays only if this step made
    // the bank openable.
    const wasOpenable = source.isOpenable();
    logic.setLastShowAmountProgress(amount);
    const stage = logic.getStage(amount);
    if (stage !== oldStage) behavior.showStage(stage, oldStage);
    const goal = logic.getProgressGoals().indexOf(amount);
    // The index also names the goal's node, as both follow the order of getProgressGoals.
    if (goal >= 0) behavior.showGoalLight(goal);
    if (wasOpenable || !source.isOpenable()) return;
    behavior.unlockButton();
    this.updateButton();
  }

  private updateButton(): void {
    // Uses the same source methods as the prefab did when it built the button, so both give the
    // same result.
    const button = this.find<UI.Button>('buyButton')!;
    button.setString(this.source.getButtonText());
    if (this.source.isButtonDisabled()) button.disable();
    else button.enable();
  }

  onButtonClicked(): void {
    // One button has two uses: it buys the bank once that can be opened, and until then leads to
    // play.
    if (this.source.isOpenable()) {
      // The window stays open after a purchase that did not go through, with the button refreshed
      // for another try.
      this.logic.buy((isBought) => (isBought ? this.closeWindow() : this.updateButton()));
      return;
    }
    // The window is closed first, then the focus is asked to start the next level.
    this.closeWindow();
    vandrel.focusManager.distract({
      focus: 'MissionPlayButtonPressed',
      action: (next) => Level.WantsToPlay(next),
    });
  }

  openGuide(): void {
    GuideWindow.createMissionRulesWindow(this.mission);
  }
}
