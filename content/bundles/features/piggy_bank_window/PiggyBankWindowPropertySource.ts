/*
 * Supplies the prefab with texts, pictures, positions and button state, all worked out from the
 * mission's logic. A shared base resolves the mission from args, and a small logger on the same
 * base reports that the window was opened. The display is based on the amount last shown, not the
 * present one, so the window opens as the player left it and the controller counts up from there.
 */
import type { FrameHandle, Point } from '#engine';
import {
  type BuildContext,
  formatAmount,
  Messages,
  Mission,
  PiggyBankMissionLogic,
  PrefabBuilder,
  ScriptComponent,
  vandrel,
} from '#game';

/** A component that gets the window's arguments. */
export class BankComponent<Options = object> extends ScriptComponent<Options & { args: unknown }> {
  /**
   * The first element of args must be the mission.
   */
  readonly mission = PrefabBuilder.resolveProperty<[Mission<PiggyBankMissionLogic>]>(
    this.options.args,
    this.context,
  )[0];
  readonly logic = this.mission.logic;
}

export class PiggyBankWindowLogger extends BankComponent {
  /**
   * Logs once for each time the component is attached.
   */
  override onAttach(): void {
    this.mission.logEvent(Mission.EVENTS.MISSION_WINDOW);
  }
}

export class PiggyBankWindowPropertySource extends BankComponent<{
  barLength: number;
  goalOffset: number;
  finalGoalOffset: number;
}> {
  getTitle(): string {
    return Messages.get(this.logic.isFull() ? 'PiggyBankWindow.Title.Full' : 'PiggyBankWindow.Title');
  }

  getShownAmount(): number {
    return this.logic.getLastShowAmountProgress();
  }

  getBalance(): string {
    return this.logic.getGoal(this.getShownAmount());
  }

  getDescription(): string {
    return Messages.get(this.logic.getDescriptionText(), { value: formatAmount(this.logic.getBaseAmount()) });
  }

  // One picture for each stage

  getStages(): number {
    return PiggyBankMissionLogic.STAGES_AMOUNT;
  }

  /**
   * The behavior's showStage finds the pictures by these names, so the two must change together.
   */
  getPictureName({ index }: BuildContext): string {
    return `picture${index}`;
  }

  /**
   * The frame names are the keys made in the bundle's pictures file. The bundle must be loaded by
   * now.
   */
  getPicture({ index }: BuildContext): FrameHandle | undefined {
    return vandrel.bundles.piggy_bank_window!.frames[`picture_${index}`];
  }

  /**
   * One stage's picture is visible at first; later changes are made by showStage.
   */
  isPictureVisible({ index }: BuildContext): boolean {
    return index === this.logic.getStage(this.getShownAmount());
  }

  // The bar

  getBarLength(): number {
    return this.options.barLength;
  }

  getMaxAmount(): number {
    return this.logic.getMaxAmount();
  }

  getGoals(): number[] {
    return this.logic.getProgressGoals();
  }

  /**
   * The behavior's showGoalLight looks the goal up by this name.
   */
  getGoalName({ index }: BuildContext): string {
    return `goal${index}`;
  }

  getGoalText({ item }: BuildContext): string {
    return String(item);
  }

  /**
   * Measured from the bar's left end. With a length of 528, a goal at half progress stands at 264
   * - 4 = 260, while the goal at the maximum uses its own offset of 0.
   */
  getGoalPosition({ item }: BuildContext): Point {
    const { barLength, goalOffset, finalGoalOffset } = this.options;
    const offset = item === this.getMaxAmount() ? finalGoalOffset : goalOffset;
    return { x: Math.round(barLength * this.logic.calculateProgress(item as number)) + offset, y: 0 };
  }

  // The button

  isOpenable(): boolean {
    return this.logic.checkAvailableBottomButton();
  }

  /**
   * Shows the price when the bank can be opened, otherwise the word for play in capitals.
   */
  getButtonText(): string {
    return this.isOpenable() ? this.logic.getCurrentPrice() : Messages.get('Play').toUpperCase();
  }

  /**
   * The play button is never disabled. A missing product counts as unavailable, so the buy button
   * is then disabled.
   */
  isButtonDisabled(): boolean {
    return this.isOpenable() && !this.logic.getProduct()?.isAvailable();
  }
}
