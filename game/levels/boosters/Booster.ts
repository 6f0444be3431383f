import type { Next } from '../../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { Alarm } from './Alarm';
import { BaseBooster, type UseType } from './BaseBooster';
import type { BoosterRow } from './boosterTable';

const { USER, ADS, HARD } = vandrelEvents.BOOSTERS_USE_TYPE;
/** From the end of a rewarded ad to its use, so that the player is back on the board. */
const AFTER_AD_MS = 400;

/** A booster with a button in the level. */
export abstract class Booster extends BaseBooster {
  /** While it is on, the button calls for a press. */
  readonly alarm = new Alarm();
  manualAlarm = false;

  // Set by its button.
  onExecuteListener: () => void = EMPTY_FUNCTION;
  onToggleArrowListener: (isOn?: boolean) => void = EMPTY_FUNCTION;
  onToggleTintListener: (isOn?: boolean) => void = EMPTY_FUNCTION;
  onEnableListener: () => void = EMPTY_FUNCTION;
  onDisableListener: () => void = EMPTY_FUNCTION;

  constructor(id: number, row: BoosterRow) {
    super(id, row);
    this.alarm.onChangeListeners.tint = (priority) => this.onToggleTintListener(priority > 0);
    this.alarm.onChangeListeners.arrow = (priority) => this.onToggleArrowListener(priority > 0);
    vandrel.focusManager.on('changeFocus', () => {
      if (this.alarm.isOn()) this.stopHint();
    });
  }

  startHint(manual?: boolean): void {
    if (manual) this.manualAlarm = true;
    this.alarm.start('hint');
  }

  stopHint(): void {
    this.manualAlarm = false;
    this.alarm.stop('hint');
  }

  /** The level has gone. */
  clear(): void {
    this.alarm.clear();
  }

  /** The button was pressed. What the player holds is used first, then an ad is offered, then the price. */
  onPressed(done: Next): void {
    const { currentGame: game } = vandrel.Game;
    if (!game || game.outcome || game.counter.isActive()) done();
    else if (this.canExecute()) {
      this.execute(USER);
      done();
    } else if (this.isAdsAvailable()) {
      const onWatched = () => {
        // Earned is earned, also when the app ends in the next moment.
        vandrel.boosters.add(this.id);
        const execute = () => {
          if (!game.outcome) this.execute(ADS);
          done();
        };
        // A bonus level's time runs on during the ad. The booster then waits for the next level.
        if (game.outcome) done();
        else game.counter.setTimeout(execute, AFTER_AD_MS);
      };
      vandrel.rewardedAdsManager.playRewarded(this.limit, onWatched, done);
    } else {
      if (this.buy()) this.execute(HARD);
      done();
    }
  }

  execute(useType: UseType): void {
    const { isFreePrice } = this;
    // Ends the lesson, which takes the free price back.
    vandrel.tutorial.trigger('executeBooster');
    if (!this.onExecute()) return;
    this.use(useType, isFreePrice);
    this.onExecuteListener();
  }

  /** Does what the booster is for. Tells whether there was anything to do: only then is one taken. */
  abstract onExecute(): boolean;
}
