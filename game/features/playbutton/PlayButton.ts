import type { Next } from '../../core/ActionPlayer';
import { EventEmitter } from '../../core/EventEmitter';
import { wantsToPlay } from '../../levels/game/roadToPlay';
import type { Level } from '../../levels/model/Level';
import type { LocationId } from '../../player/locations/LocationConfig';
import { levels, vandrel } from '../../vandrel';

interface PlayButtonEvents {
  update: [];
  animatePassLevel: [];
  showForce: [done: () => void];
}

/** A league that other games play in rounds. */
interface RoyalLeague {
  canStart(): boolean;
  /** From 1. */
  getRound(): number;
  start(done: Next): void;
}

/**
 * The way to the next level. After a victory it keeps the won level until the player has the rewards. Raises "update",
 * "animatePassLevel", and "showForce" with a call-back.
 */
export class PlayButton extends EventEmitter<PlayButtonEvents> {
  currentLevel!: Level;
  /** Before the last change. */
  previousLevel?: Level;
  /** The player is a level further than the button shows. */
  passedLevel = false;
  /** The button takes no notice when the player moves on. */
  incLevelDisabled = false;
  /** Where the player returns to after the level, when that is not the main location. */
  playedFromLocationId?: LocationId;
  /** While it can start, the button leads to it and not to the map's next level. */
  royalLeague?: RoyalLeague;

  constructor() {
    super();
    vandrel.user.on('changePhysicalLevel', () => this.changePhysicalLevel());
    vandrel.eventBus.on('victoryRewardsReceive', () => {
      if (this.passedLevel) this.animatePassLevel();
    });
    this.update();
  }

  update(): void {
    const level = levels.user.getCurrentLevel();
    const { currentLevel } = this;
    if (currentLevel && isSame(level, currentLevel)) return;
    this.previousLevel = currentLevel;
    this.currentLevel = level;
    this.trigger('update');
  }

  /** The player was moved to another level. */
  reset(): void {
    this.passedLevel = false;
    this.currentLevel = levels.user.getCurrentLevel();
  }

  enableIncLevel(): void {
    this.incLevelDisabled = false;
  }
  disableIncLevel(): void {
    this.incLevelDisabled = true;
  }

  canStartRoyalLeague(): boolean {
    return Boolean(this.royalLeague?.canStart());
  }

  changePhysicalLevel(): void {
    if (this.incLevelDisabled) return;
    this.passedLevel = true;
    this.update();
  }

  getShownLevel(): Level {
    return (this.passedLevel && this.previousLevel) || this.currentLevel;
  }

  getLevelNo(): number {
    if (this.canStartRoyalLeague()) return this.royalLeague!.getRound();
    return levels.user.getVirtualLevel() - (this.passedLevel ? 1 : 0);
  }

  onClick(): void {
    const { forces, focusManager } = vandrel;
    if (forces.isRunningForce()) forces.closeRunningForce();
    const action = (next: Next) =>
      this.canStartRoyalLeague() ? this.royalLeague!.start(next) : wantsToPlay(next);
    focusManager.display({ focus: 'PlayButton_scene', action });
  }

  animatePassLevel(): void {
    this.passedLevel = false;
    this.trigger('animatePassLevel');
  }

  showForce(done: () => void): void {
    this.trigger('showForce', done);
  }
}

function isSame(one: Level, other: Level): boolean {
  return (
    one.episodeNo === other.episodeNo && one.levelNo === other.levelNo && one.getTag() === other.getTag()
  );
}
